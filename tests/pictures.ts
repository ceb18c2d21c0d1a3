import { expect } from 'vitest'
import type { RecordFolder } from '../wire/attachments/pictures'
import type { Client } from './office'

/** A picture of one dot */
export const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Sends a picture to an upload endpoint, as the uploader does. */
export function upload(
  who: Client,
  endpoint: string,
  fields: Record<string, string>,
  picture = png,
  name = '照片.jpg',
) {
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.set(field, value)
  form.set('upload-images', new Blob([new Uint8Array(picture)], { type: 'image/jpeg' }), name)
  return who.request(`App_ashx/${endpoint}.ashx`, form)
}

/** Stores a picture for a record of the user, by default in the folder of his id, and returns its name. */
export async function store(who: Client, mlstr: RecordFolder, yhm = who.yhm, picture = png): Promise<string> {
  const reply = await upload(who, 'uploadfileggx', { czbz: 'addfj', mlstr, yhm }, picture)
  expect(reply.status).toBe(200)
  const fj = await reply.text()
  expect(fj).toMatch(/^[\w-]{20}\.(jpg|gif|png)$/)
  return fj
}

/** Asks an upload endpoint to delete a picture. */
export function remove(who: Client, endpoint: string, fields: Record<string, string>) {
  return who.request(`App_ashx/${endpoint}.ashx?${new URLSearchParams(fields)}`)
}
