import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const derive = promisify<string, Buffer, number, Buffer>(scrypt)

/** Salted and slow, so that a copy of the database gives no password away. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  const hash = await derive(password, salt, 32)
  return `${salt.toString('base64')}$${hash.toString('base64')}`
}

export async function isPassword(password: string, stored: string): Promise<boolean> {
  const [salt, hash] = stored.split('$').map((part) => Buffer.from(part, 'base64'))
  return timingSafeEqual(await derive(password, salt, 32), hash)
}

/** A first password, without letters and digits that look alike. It follows from 20 bytes that nobody can guess. */
export function newPassword(seed: Buffer = randomBytes(20)): string {
  const letters = 'abcdefghjkmnpqrstuvwxyz23456789'
  return Array.from({ length: 10 }, (_, place) => letters[seed.readUInt16BE(2 * place) % letters.length]).join('')
}
