import { connect } from 'node:net'

/** Who sends a request: a user's id, and the key of his phone */
export interface Sender {
  yhm: string
  key: string
}

/**
 * One phone's connection to a server, for one request at a time. It does next to nothing beside that, so that
 * the figures are the server's own.
 */
export class Connection {
  private answer = ''
  /** How long the whole answer is, once its head has told */
  private expected = 0
  private answered = (_body: string) => {}
  private readonly socket

  constructor(port: number) {
    // In this encoding the length of a text is its length in bytes.
    this.socket = connect(port, '127.0.0.1').setNoDelay().setEncoding('latin1')
    this.socket.on('data', (text: string) => {
      this.answer += text
      if (this.answer.length < this.expected) return
      const [head, body] = this.answer.split('\r\n\r\n', 2)
      if (body === undefined) return
      this.expected = head.length + 4 + Number(/content-length: (\d+)/i.exec(head)?.[1])
      if (this.answer.length !== this.expected) return
      if (!head.startsWith('HTTP/1.1 200')) throw new Error(this.answer)
      this.answer = ''
      this.expected = 0
      this.answered(body)
    })
  }

  /** Sends a form and returns the body of the answer. A phone marks each of its writes with a key. */
  send({ key }: Sender, endpoint: string, fields: Record<string, string>, idempotencyKey = ''): Promise<string> {
    const form = new URLSearchParams(fields).toString()
    this.socket.write(
      `POST /App_ashx/${endpoint}.ashx HTTP/1.1\r\nhost: localhost\r\nauthorization: Bearer ${key}\r\n` +
        (idempotencyKey && `idempotency-key: ${idempotencyKey}\r\n`) +
        `content-type: application/x-www-form-urlencoded\r\ncontent-length: ${form.length}\r\n\r\n${form}`,
    )
    return new Promise((resolve) => (this.answered = resolve))
  }

  close() {
    this.socket.destroy()
  }
}
