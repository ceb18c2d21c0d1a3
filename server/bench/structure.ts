/*
 * Times the trees, unit lists and column rights of a group of 5,000, all asked by the first
 * employee. The rights are filled in before the questions start, so that the lists of holders are
 * about as long as they can get.
 */
import { columnRights } from '../office/schema'
import { everyday } from '../sample/roles'
import { departments, employeeAt, fillGroup, inserterFor } from './group'
import { openBench, type Question, timeAnswers } from './harness'

/** Trees, unit lists, and the holders and candidates of a column that everybody holds. */
export async function structure() {
  const everybody = Array.from({ length: 5000 }, (_, index) => employeeAt(index).yhm)
  const { phones, port } = await openBench(async (office) => {
    await fillGroup(office, everybody.length)
    // One row for each pair of employee and everyday column, 4,999 times the number of columns.
    // The first employee gets none here.
    const rights = everybody.slice(1).flatMap((yhm) => everyday.map((lmid) => ({ yhm, lmid: String(lmid) })))
    office.db.transaction(() => inserterFor(office.db)(columnRights, rights))
  })
  const [administrator] = phones
  const { yhm, key: dlyhm } = administrator
  // The column asked about must be one of `everyday`, for only those were given to everybody
  // above.
  const lmid = String(everyday[0])
  const ask =
    (endpoint: string, czbz: string, fields: Record<string, string>): Question =>
    () => [administrator, `xt/${endpoint}`, { czbz, ...fields }]

  await timeAnswers('The organisation of 5,000 employees in 300 units', port, {
    'sub-units of a company': ask('bmglx', 'sjbmcxuni', { id: departments[0].sjid }),
    'lowest units with their paths': ask('bmglx', 'lastbmcx', { gjz: '' }),
    'chart of the units': ask('bmglx', 'bmtreegjz', { gjz: '' }),
    'chart with the staff': ask('bmglx', 'bmtreegjzyg', { gjz: '' }),
    'staff with their supervised units': ask('ygglx', 'allygcxunizg', { gjz: '' }),
    'columns with the numbers of their holders': ask('ygglx', 'getalllmbyfpyhm', { yhm }),
    'holders of a column that everybody holds': ask('ygglx', 'getqxyhbylmidyhm', { lmid, yhm }),
    'candidates for it': ask('ygglx', 'allygcxuniorderxmyhmlmid', { lmid, yhm, gjz: '' }),
    'granting it to everybody': ask('ygglx', 'setlmyhmqx', { dlyhm, lmid, yhmstr: everybody.join(',') }),
  })
}
