// Checks types and style, builds the app and runs the tests: all, or those of the files that the arguments name.

import { ensureChromium } from './chromium.mjs'
import { ensureBuilt, ensureInstalled, installed, run } from './steps.mjs'

const { passed, failed } = await test(process.argv.slice(2))
console.log(`${passed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)

/** Counts a step that fails before the tests as one failure. */
async function test(names) {
  // The build comes before the type checks, since it writes the types of the controls that the screens use.
  if (!(await ensureInstalled()) || !(await ensureBuilt())) return { passed: 0, failed: 1 }
  const steps = await Promise.all([
    run(installed('tsc'), '-p', 'server'),
    run(installed('vue-tsc'), '-p', 'phone'),
    run(installed('vue-tsc'), '-p', 'tests'),
    run(installed('oxlint')),
    run(installed('prettier'), '--check', '--log-level', 'warn', '.'),
    ensureChromium(),
  ])
  const failed = steps.filter((done) => !done).length
  return failed ? { passed: 0, failed } : runTests(names)
}

async function runTests(names) {
  const { startVitest } = await import('vitest/node')
  const vitest = await startVitest('test', names, { watch: false })
  const files = vitest.state.getTestModules().map((file) => {
    const results = [...file.children.allTests()].map((test) => test.result().state)
    const failures = results.filter((state) => state === 'failed').length
    return { passed: results.filter((state) => state === 'passed').length, failed: failures || (file.ok() ? 0 : 1) }
  })
  await vitest.close()
  const sum = (key) => files.reduce((total, file) => total + file[key], 0)
  // Vitest sets the exit code also for what belongs to no test, such as a crashed worker.
  return { passed: sum('passed'), failed: sum('failed') || (process.exitCode ? 1 : 0) }
}
