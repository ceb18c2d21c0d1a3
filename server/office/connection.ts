import type { FastifyRequest } from 'fastify'
import { setTimeout as sleep } from 'node:timers/promises'

/** What is known of the way by which a request came */
export interface Connection {
  /** The phone's address, which a trusted proxy passes on */
  readonly address: string
  /** Whether the phone still waits for the answer */
  isOpen(): Promise<boolean>
  /** Whether the answer that is being sent has reached the phone, as far as can be told */
  hasCarriedAnswer(): Promise<boolean>
}

export class HttpConnection implements Connection {
  constructor(private readonly request: FastifyRequest) {}

  get address() {
    // There is none once the phone has hung up.
    return this.request.ip ?? ''
  }

  async isOpen() {
    // The end of a connection is read only after the request that came before it.
    await sleep(10)
    return this.request.raw.socket.writable
  }

  async hasCarriedAnswer() {
    const { socket } = this.request.raw
    // A phone that takes no answer any more resets the connection when one arrives.
    await sleep(2000, undefined, { ref: false })
    return !socket.errored
  }
}

/** For a request that the office's own process makes */
export const ownConnection: Connection = { address: '', isOpen: async () => true, hasCarriedAnswer: async () => true }
