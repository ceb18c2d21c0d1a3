/*
 * Plays many phones against a server from a process of its own. A message with the task starts it,
 * the connections work side by side until the time is up, and the number of answers goes back to
 * the parent as a message.
 */
import { Connection, type Sender } from './connection'
import { poll } from './poll'

/** Asks a server for many phones at once, as fast as it answers. */
export interface Poll {
  port: number
  phones: Sender[]
  connections: number
  seconds: number
}

process.on('message', async ({ port, phones, connections, seconds }: Poll) => {
  const end = Date.now() + seconds * 1000
  let answered = 0
  // Array.from calls this with an empty item and the index, which becomes the first phone of the
  // connection.
  const ask = async (_: unknown, first: number) => {
    const connection = new Connection(port)
    // Of four connections, the second asks for phones 1, 5, 9 … and wraps round at the end. The
    // clock is read only between phones, so a poll once begun is completed and counted.
    for (let next = first; Date.now() < end; next = (next + connections) % phones.length) {
      for (const [endpoint, fields] of poll(phones[next])) {
        await connection.send(phones[next], endpoint, fields)
        answered++
      }
    }
    connection.close()
  }
  await Promise.all(Array.from({ length: connections }, ask))
  process.send!(answered)
})
