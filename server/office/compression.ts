import type { onSendHookHandler } from 'fastify'
import { brotliCompress, constants, gzip } from 'node:zlib'

/** Anything shorter fits into a packet or two as it is: polls, and the replies to writes. */
const worthwhile = 2000

/** Beyond this quality the office would take longer than the line gains. */
const params = { [constants.BROTLI_PARAM_QUALITY]: 4 }

/** The best first; browsers ask for that over HTTPS only. Both work beside the main thread. */
const encodings: [name: string, asked: RegExp, pack: (text: string, done: Packed) => void][] = [
  ['br', /\bbr\b(?!;q=0(,|$))/, (text, done) => brotliCompress(text, { params, chunkSize: 1 << 17 }, done)],
  ['gzip', /\bgzip\b(?!;q=0(,|$))/, (text, done) => gzip(text, { chunkSize: 1 << 17 }, done)],
]
type Packed = (error: Error | null, packed: Buffer) => void

/** Compresses an operation's long answer, if the phone can read that. */
export const compressLong: onSendHookHandler = (request, reply, answer, done) => {
  if (typeof answer !== 'string' || answer.length < worthwhile) return done()
  const encoding = encodings.find(([, asked]) => asked.test(request.headers['accept-encoding'] ?? ''))
  if (!encoding) return done()
  const [name, , pack] = encoding
  pack(answer, (error, packed) => {
    if (error) return done(error)
    reply.header('content-encoding', name)
    done(null, packed)
  })
}
