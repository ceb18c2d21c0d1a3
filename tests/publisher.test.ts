/*
 * Checks that `signedContent` returns the content of a package laid out as signature, then
 * content, and otherwise `undefined`.
 */
import { join } from 'node:path'
import { expect, inject, test, vi } from 'vitest'
import { signedContent } from '../phone/app/signature'
import { publicKey, sign } from '../tools/publisher.mjs'

process.env.MUHE_PUBLISHER_KEY = join(inject('dataFolders'), 'publisher.key')
vi.stubGlobal('__PUBLISHER_KEY__', publicKey())

test('the app takes an update package that its publisher signed, and no changed one', () => {
  const content = Buffer.from('a new version of the app')
  const file = Buffer.concat([sign(content), content])
  expect(signedContent(file)).toEqual(content)
  // One flipped bit in the last byte must be enough for refusal, as must a file cut to 30 bytes.
  file[file.length - 1] ^= 1
  expect(signedContent(file)).toBeUndefined()
  expect(signedContent(file.subarray(0, 30))).toBeUndefined()
})
