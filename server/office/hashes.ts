import { once } from 'node:events'
import { availableParallelism } from 'node:os'
import { Worker } from 'node:worker_threads'
import { refuse } from './refusals'

/** One core is left to answer requests. */
const mostAtWork = Math.max(1, Math.min(4, availableParallelism() - 1))
/** Some seconds of work: who comes after these is told that the office is busy. */
export const longestQueue = 400

const idle: Worker[] = []
const queue: (() => void)[] = []
let atWork = 0

export const hashesWaiting = () => queue.length

/** Made in threads of their own: in Node's common pool, a crowd of hashes would hold up every file and upload. */
export async function slowHash(password: string, salt: Buffer): Promise<Buffer> {
  if (queue.length >= longestQueue) refuse('FM')
  if (atWork < mostAtWork) atWork++
  else await new Promise<void>((start) => queue.push(start))
  try {
    const hasher = idle.pop() ?? new Worker(new URL('hasher.mjs', import.meta.url), { execArgv: [] })
    hasher.ref()
    hasher.postMessage({ password, salt })
    const [hash] = await once(hasher, 'message')
    hasher.unref()
    idle.push(hasher)
    return Buffer.from(hash)
  } finally {
    const next = queue.shift()
    if (next) next()
    else atWork--
  }
}
