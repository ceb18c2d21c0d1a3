import type { ChildProcess } from 'node:child_process'
import type { Sender } from './connection'
import { type Bench, print, quantile, reportOf, start } from './harness'
import type { Poll } from './phones'

/** The office and the bare route take short turns, so that whatever else the machine does slows both alike. */
export async function comparePolling({ folder, port, phones }: Bench) {
  const barePort = await reportOf(start('bare.ts', folder))
  const pollers = [start('phones.ts'), start('phones.ts')]
  // The bare route knows no keys: its phones say who they are.
  const strangers = phones.map(({ yhm }) => ({ yhm, key: yhm }))
  await poll(pollers, port, phones)
  await poll(pollers, barePort, strangers)
  const rounds: { office: number; bare: number }[] = []
  while (rounds.length < 25) {
    rounds.push({ office: await poll(pollers, port, phones), bare: await poll(pollers, barePort, strangers) })
  }
  const office = quantile(
    0.5,
    rounds.map((round) => round.office),
  )
  const bare = quantile(
    0.5,
    rounds.map((round) => round.bare),
  )
  const ratio = quantile(
    0.5,
    rounds.map((round) => round.office / round.bare),
  )
  console.log(`\nBackground polling, ${phones.length} phones signed in`)
  print('the office', `${Math.round(office)} requests a second`)
  print('a bare route with the same queries', `${Math.round(bare)} requests a second`)
  print('the office in percent of the bare route', `${Math.round(100 * ratio)} %`)
}

/** Lets all phones poll a server as fast as it answers, and returns the requests a second. */
async function poll(pollers: ChildProcess[], port: number, phones: Sender[], seconds = 0.4): Promise<number> {
  const answered = pollers.map((poller, index) => {
    const share = phones.filter((_, phone) => phone % pollers.length === index)
    poller.send({ port, phones: share, connections: 32, seconds } satisfies Poll)
    return reportOf(poller)
  })
  return (await Promise.all(answered)).reduce((sum, count) => sum + count) / seconds
}
