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

async function timeOf(work: () => unknown): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/**
 * Asks for each list many times, and prints the median beside that of its floor: its statements, run without
 * anything around them, and the JSON of its answer. Floor and answer take turns, so a busy machine slows both.
 */
export async function timeLists(
  heading: string,
  { folder, port }: { folder: string; port: number },
  questions: Record<string, Question>,
  times = 21,
) {
  console.log(`\n${heading}: median, its bare SQL and JSON, rows, statements`)
  const office = new Office(folder, modules)
  const connection = new Connection(port)
  for (const [what, question] of Object.entries(questions)) {
    const { statements, reply } = await statementsOf(office, question(0))
    const [answers, floors]: number[][] = [[], []]
    while (answers.length < times) {
      answers.push(await timeOf(() => connection.send(...question(0))))
      floors.push(await timeOf(() => [statements.map((run) => run()), Buffer.from(JSON.stringify(reply))]))
    }
    const [answer, floor] = [answers, floors].map((durations) => `${quantile(0.5, durations).toFixed(1)} ms`.padEnd(11))
    print(what, answer + floor + String(Array.isArray(reply) ? reply.length : '').padEnd(7) + statements.length)
  }
  connection.close()
  office.close()
}
