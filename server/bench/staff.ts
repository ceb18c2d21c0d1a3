/*
 * Times the account lists in an office with 5,000 customers beside the group's staff. All
 * questions come from the first phone, and `fill` gives that person the whole group to supervise,
 * so the list of the own units has everybody to go through.
 */
import { supervisedUnits } from '../families/people/approvers.schema'
import { customerCategories, customers } from '../families/people/customers.schema'
import { groupUnit } from '../families/people/units'
import type { Office } from '../office/office'
import { users } from '../office/schema'
import { employeeAt, fillGroup, inserterFor } from './group'
import { openBench, type Question, timeAnswers } from './harness'

/** The lists of accounts, for somebody whose own units are the whole group. */
export async function staff() {
  const { phones, port } = await openBench(fill)
  const [administrator] = phones
  const asking = (czbz: string, gjz = ''): Question => {
    return () => [administrator, 'xt/ygglx', { czbz, gjz, yhm: administrator.yhm, ipdk: 'office.example:60060' }]
  }
  await timeAnswers('Accounts of 5,000 employees and 5,000 customers', port, {
    'all employees': asking('allygcxuni'),
    'a search among them': asking('allygcxuni', '王'),
    'all employees of the own units': asking('allygcxunibmwu'),
    'all employees, for a picker': asking('allygcxuniorderxm'),
    'a search in the picker': asking('allygcxuniorderxm', '王'),
    'the names of all employees': asking('userxmcx'),
    'one account': asking('ygyhmcx'),
    'all customers': asking('allygcxunikh'),
  })
}

async function fill(office: Office) {
  const { db } = office
  await fillGroup(office)
  // Customers borrow the employees' names but get a `yhm` of their own, 50001 to 55000, so a
  // search for a name can match both sorts of account.
  const people = Array.from({ length: 5000 }, (_, index) => ({ ...employeeAt(index), yhm: String(50_001 + index) }))
  db.transaction(() => {
    const insert = inserterFor(db)
    insert(supervisedUnits, [{ yhm: employeeAt(0).yhm, bmid: groupUnit.bmid }])
    insert(customerCategories, [{ ggid: '1', mc: '个人客户' }])
    // A customer is two rows joined by `yhm`: the account here, with a login name such as kh50001,
    // and the customer's details below.
    insert(
      users,
      people.map(({ yhm, xm }) => ({ yhm, xm, dlm: `kh${yhm}`, mm: '', yhlx: 'kh' as const })),
    )
    insert(
      customers,
      people.map(({ yhm }) => ({ yhm, khbh: yhm, jblb: '1' })),
    )
  })
}
