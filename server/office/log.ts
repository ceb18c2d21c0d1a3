import { pino } from 'pino'

/**
 * What the keeper of the server should know, as lines on its output. Fastify's own logger stays off: it
 * slows every request by some 5 %.
 */
export const log = pino({ level: 'warn' })
