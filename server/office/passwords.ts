import { randomBytes, timingSafeEqual } from 'node:crypto'
import { slowHash } from './hashes'

const joined = (salt: Buffer, hash: Buffer) => `${salt.toString('base64')}$${hash.toString('base64')}`

/** Fits no password. Stands in for an unknown login name, so that the answer takes as long as for a known one. */
export const nobodysPassword = joined(randomBytes(16), randomBytes(32))

/** Salted and slow, so that a copy of the database gives no password away. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return joined(salt, await slowHash(password, salt))
}

export async function isPassword(password: string, stored: string): Promise<boolean> {
  const [salt, hash] = stored.split('$').map((part) => Buffer.from(part, 'base64'))
  return timingSafeEqual(await slowHash(password, salt), hash)
}

/** A first password, without letters and digits that look alike. It follows from 20 bytes that nobody can guess. */
export function newPassword(seed: Buffer = randomBytes(20)): string {
  const letters = 'abcdefghjkmnpqrstuvwxyz23456789'
  return Array.from({ length: 10 }, (_, place) => letters[seed.readUInt16BE(2 * place) % letters.length]).join('')
}
