import Fastify from 'fastify'
import type { AddressInfo } from 'node:net'
import { modules } from '../modules'
import { Office } from '../office/office'
import { perform } from '../office/perform'
import { Connection } from './connection'
import { print, quantile, type Question } from './harness'

/** Answers a question here, and tells by which statements. Each can be run again as it was. */
async function statementsOf(office: Office, [{ key }, endpoint, fields]: ReturnType<Question>) {
  const database = office.db.$client
  const prepare = database.prepare.bind(database)
  const statements: (() => unknown)[] = []
  database.prepare = ((source: string) => {
    const statement = prepare(source)
    for (const way of ['all', 'get'] as const) {
      const run = statement[way].bind(statement)
      statement[way] = (...values: unknown[]) => {
        statements.push(() =>
          prepare(source)
            .raw()
            [way](...values),
        )
        return run(...values) as never
      }
    }
    return statement
  }) as typeof database.prepare
  const reply = await perform(office, endpoint, fields, key)
  database.prepare = prepare
  return { statements, reply }
}

/**
 * Asks for each list many times, and prints the median beside that of its floor: a bare route that runs the
 * list's statements and sends the JSON of rows that it has ready. The two take turns, so a busy machine slows both.
 */
export async function timeLists(
  heading: string,
  { folder, port }: { folder: string; port: number },
  questions: Record<string, Question>,
  times = 21,
) {
  console.log(`\n${heading}: median, its bare SQL and JSON, rows, statements`)
  const office = new Office(folder, modules)
  let floor: Awaited<ReturnType<typeof statementsOf>>
  const bare = Fastify()
  bare.addContentTypeParser('*', { parseAs: 'string' }, async () => {})
  bare.post('*', async () => {
    for (const run of floor.statements) run()
    return JSON.stringify(floor.reply)
  })
  await bare.listen({ host: '127.0.0.1', port: 0 })
  const connections = [port, (bare.server.address() as AddressInfo).port].map((each) => new Connection(each))

  for (const [what, question] of Object.entries(questions)) {
    const { statements, reply } = (floor = await statementsOf(office, question(0)))
    const durations: number[][] = [[], []]
    for (let time = 0; time < times; time++) {
      for (const [index, connection] of connections.entries()) {
        const start = performance.now()
        await connection.send(...question(0))
        durations[index].push(performance.now() - start)
      }
    }
    const medians = durations.map((figures) => `${quantile(0.5, figures).toFixed(1)} ms`.padEnd(11))
    print(what, medians.join('') + String(Array.isArray(reply) ? reply.length : '').padEnd(7) + statements.length)
  }
  for (const connection of connections) connection.close()
  await bare.close()
  office.close()
}
