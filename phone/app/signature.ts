import { ed25519 } from '@noble/curves/ed25519.js'

/** Publisher's public key, set at build time */
declare const __PUBLISHER_KEY__: string

const signatureLength = 64

/** The content of an update package, if the app's publisher signed exactly this content. */
export function signedContent(file: Uint8Array): Uint8Array | undefined {
  const signature = file.subarray(0, signatureLength)
  const content = file.subarray(signatureLength)
  if (signature.length < signatureLength) return
  const key = Uint8Array.from(__PUBLISHER_KEY__.match(/../g)!, (byte) => parseInt(byte, 16))
  return ed25519.verify(signature, content, key) ? content : undefined
}
