/**
 * Protected storage: each secret is encrypted under a key that the browser keeps and scripts can use but
 * never read. A browser that offers none (a page served without TLS) stores nothing at all.
 */
export const canKeepSecrets = () => !!globalThis.crypto?.subtle && !!globalThis.indexedDB

interface Kept {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

export const secrets = {
  async get(name: string): Promise<string> {
    if (!canKeepSecrets()) return ''
    const kept = await stored<Kept>('readonly', (store) => store.get(name))
    if (!kept) return ''
    const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: kept.iv }, await protectingKey(), kept.data)
    return new TextDecoder().decode(plain)
  },
  /** Keeps the secret; the empty text forgets it. */
  async set(name: string, secret: string): Promise<void> {
    if (!canKeepSecrets()) return
    if (!secret) return void (await stored('readwrite', (store) => store.delete(name)))
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const text = new TextEncoder().encode(secret)
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await protectingKey(), text)
    await stored('readwrite', (store) => store.put({ iv, data } satisfies Kept, name))
  },
}

async function protectingKey(): Promise<CryptoKey> {
  const present = await stored<CryptoKey>('readonly', (store) => store.get('key'))
  if (present) return present
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  await stored('readwrite', (store) => store.put(made, 'key'))
  return made
}

function stored<T>(mode: IDBTransactionMode, ask: (store: IDBObjectStore) => IDBRequest): Promise<T | undefined> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('secrets', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore('secrets')
    opening.onerror = () => reject(opening.error)
    opening.onsuccess = () => {
      const db = opening.result
      const transaction = db.transaction('secrets', mode)
      const request = ask(transaction.objectStore('secrets'))
      transaction.oncomplete = () => {
        db.close()
        resolve(request.result)
      }
      transaction.onabort = () => {
        db.close()
        reject(transaction.error)
      }
    }
  })
}
