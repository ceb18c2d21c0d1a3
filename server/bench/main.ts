/*
 * Runs the measurements named on the command line, or else all in the order listed, one after the
 * other, and clears up after each so that the next starts without its programs and data. Names are
 * checked as their turn comes, so an unknown one ends the run after those before it have been
 * measured.
 */
import '../office/settings'
import { attendance } from './attendance'
import { costs } from './costs'
import { clearUp } from './harness'
import { messages } from './messages'
import { personal } from './personal'
import { phone } from './phone'
import { weekPlans } from './plans'
import { products } from './products'
import { requests } from './requests'
import { staff } from './staff'
import { structure } from './structure'

/** Each measurement fills an office of its own. */
const measurements: Record<string, () => Promise<void>> = {
  requests,
  costs,
  plans: weekPlans,
  products,
  personal,
  attendance,
  structure,
  staff,
  messages,
  phone,
}

// Left to itself, SIGINT would end the process without an exit event, and clearUp would not run.
process.on('SIGINT', () => process.exit(1))
process.on('exit', clearUp)

const named = process.argv.slice(2)
for (const name of named.length ? named : Object.keys(measurements)) {
  if (!Object.hasOwn(measurements, name)) {
    console.error(`There are these measurements: ${Object.keys(measurements).join(', ')}`)
    process.exit(1)
  }
  await measurements[name]()
  clearUp()
}
process.exit()
