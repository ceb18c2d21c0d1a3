interface Kept {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

/**
 * Protected storage: each secret is encrypted under a key that the browser keeps and scripts can use but
 * never read. Where there is no such key, nothing is stored at all.
 */
export const secrets = {
  async get(name: string): Promise<string> {
    const key = await protectingKey()
    const kept = key && (await stored<Kept>('readonly', (store) => store.get(name)))
    if (!kept) return ''
    return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv: kept.iv }, key, kept.data))
  },
  /** Keeps the secret; the empty text forgets it. */
  async set(name: string, secret: string): Promise<void> {
    const key = await protectingKey()
    if (!key) return
    if (!secret) return void (await stored('readwrite', (store) => store.delete(name)))
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(secret))
    await stored('readwrite', (store) => store.put({ iv, data } satisfies Kept, name))
  },
}

export const canKeepSecrets = async () => !!(await protectingKey())

/** A browser has none for a page served without TLS, nor when it was told to keep nothing. */
async function protectingKey(): Promise<CryptoKey | undefined> {
  try {
    const present = await stored<CryptoKey>('readonly', (store) => store.get('key'))
    if (present) return present
    const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
    await stored('readwrite', (store) => store.put(made, 'key'))
    return made
  } catch {
    return
  }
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
