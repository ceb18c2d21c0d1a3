// The publisher's key: each update package is signed with it, and the app takes only packages that it signed.

import { createPrivateKey, createPublicKey, generateKeyPairSync, sign as signWith } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'

export const dataFolder = resolve(process.env.MUHE_DATA ?? 'data')

/** The private key, made when it is first needed. An app that was built with another refuses what it signs. */
function privateKey() {
  const file = resolve(process.env.MUHE_PUBLISHER_KEY ?? join(dataFolder, 'publisher.key'))
  if (!existsSync(file)) {
    const pem = generateKeyPairSync('ed25519').privateKey.export({ type: 'pkcs8', format: 'pem' })
    mkdirSync(dirname(file), { recursive: true, mode: 0o700 })
    writeFileSync(file, pem, { mode: 0o600, flag: 'wx' })
  }
  return createPrivateKey(readFileSync(file))
}

/** What the app checks signatures with: 32 bytes, as hex digits. */
export function publicKey() {
  const { x } = createPublicKey(privateKey()).export({ format: 'jwk' })
  return Buffer.from(x, 'base64url').toString('hex')
}

/** The 64 bytes of the package's Ed25519 signature. */
export function sign(content) {
  return signWith(null, content, privateKey())
}
