/*
 * Runs the log in child processes, because it writes straight to file descriptor 1 and keeps its
 * counts for the whole process. One test reads the lines that come out; the other spoils the
 * output and waits for a message over the IPC channel, which works without it.
 */
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { openSync } from 'node:fs'
import { text } from 'node:stream/consumers'
import { afterEach, expect, test } from 'vitest'

const programs: ChildProcess[] = []
afterEach(() => programs.splice(0).forEach((program) => program.kill('SIGKILL')))

/** Runs a program that has the office's log, in a process of its own. */
function run(source: string, output: 'pipe' | number = 'pipe') {
  const script = `const { log } = await import('./server/office/log.ts')\n${source}`
  const program = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script], {
    stdio: ['ignore', output, 'ignore', 'ipc'],
  })
  programs.push(program)
  return program
}

test('a flood is cut and counted, and hides no other line', async () => {
  const { stdout } = run(`
    const { mock } = await import('node:test')
    mock.timers.enable({ apis: ['setTimeout'] })
    const long = 'x'.repeat(100_000)
    for (let count = 0; count < 1000; count++) log.warn({ url: long, czbz: Array(1000).fill('x') }, 'turned away')
    log.error(new Error(long), 'failed')
    mock.timers.tick(600_000)
    log.warn({ url: 'later' }, 'turned away')`)
  const lines = (await text(stdout!)).trim().split('\n')
  // The longest line is the error's: its stack is cut at 2000 characters and its message at 200.
  expect(Math.max(...lines.map((line) => line.length))).toBeLessThan(3000)
  // Of 1000 equal warnings 100 are written. The error has a share of its own, the tick ends the
  // period and reports the other 900, and the last warning opens a new period.
  expect(lines.slice(100).map((line) => JSON.parse(line))).toMatchObject([
    { msg: 'failed', err: { message: expect.stringMatching(/^x+…$/) } },
    { msg: 'turned away', leftOut: 900 },
    { msg: 'turned away', url: 'later' },
  ])
})

test.each(['takes nothing', 'is closed', 'is never read'])('work goes on when the output %s', async (how) => {
  // Twenty messages with 100 lines each just use up their shares, so no line is held back before
  // `print`, and the text far exceeds what may wait there. `readFile` shares Node's thread pool
  // with the log's writes and must still get through.
  const program = run(
    `const { readFile } = await import('node:fs/promises')
    console.log('The office')
    console.log('is open')
    for (let count = 0; count < 2000; count++) {
      log.error(new Error('x'.repeat(2000)), 'failure ' + (count % 20))
      await readFile('package.json')
    }
    process.send('done')`,
    how === 'takes nothing' ? openSync('package.json', 'r') : 'pipe',
  )
  if (how === 'is closed') program.stdout!.destroy()
  // A program that dies disconnects without a value, so `end` is undefined and the test fails at
  // once.
  const [end] = await Promise.race([once(program, 'message'), once(program, 'disconnect')])
  expect(end).toBe('done')
})
