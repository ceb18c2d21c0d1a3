import { write } from 'node:fs'
import { pino } from 'pino'

/** How many lines with the same message are written in ten minutes. The others are only counted. */
const share = 100
const period = 600_000
/** How many messages have a share of their own */
const mostMessages = 20
const mostWaitingBytes = 256 * 1024

/**
 * What the keeper of the server should know, as lines on its output. A line's message is a fixed text; what comes
 * from outside goes into its fields. Fastify's own logger stays off: it slows every request by some 5 %.
 */
export const log = pino(
  {
    level: 'warn',
    hooks: {
      logMethod(line, method) {
        if (hasShare(String(line.at(-1)))) method.apply(this, line)
      },
    },
  },
  { write: (line: string) => print(JSON.parse(line)) },
)

/** The beginning of a text that may be of any length */
export const cut = (text: string, most = 200) => (text.length > most ? `${text.slice(0, most)}…` : text)

const counts = new Map<string, number>()

/** A flood of one kind of line neither fills the disk nor hides the other kinds. */
function hasShare(message: string): boolean {
  if (!counts.size) setTimeout(endPeriod, period).unref()
  const kind = counts.has(message) || counts.size < mostMessages ? message : 'other'
  const count = (counts.get(kind) ?? 0) + 1
  counts.set(kind, count)
  return count <= share
}

function endPeriod() {
  for (const [msg, count] of counts) {
    if (count > share) print({ level: log.levels.values.warn, time: Date.now(), leftOut: count - share, msg })
  }
  counts.clear()
}

// Nor does a plain line on the console end the process when it can't be written.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {})

let waiting = Buffer.alloc(0)

/** No request waits for the output. While that is blocked, closed or full, some lines are kept and the rest lost. */
function print(line: object) {
  if (waiting.length > mostWaitingBytes) return
  const isWriting = waiting.length > 0
  waiting = Buffer.concat([waiting, Buffer.from(`${JSON.stringify(line, shortened)}\n`)])
  if (!isWriting) writeWaiting()
}

function shortened(name: string, value: unknown) {
  if (Array.isArray(value)) return value.slice(0, 5)
  return typeof value === 'string' ? cut(value, name === 'stack' ? 2000 : undefined) : value
}

function writeWaiting() {
  write(1, waiting, (error, written) => {
    if (error) return void setTimeout(writeWaiting, 1000).unref()
    waiting = waiting.subarray(written)
    if (waiting.length) writeWaiting()
  })
}
