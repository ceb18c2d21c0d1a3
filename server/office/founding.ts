import { entriesOf, tabs } from '../../wire/office/entries'
import { columnAdministrators, columnRights, staff, staffUnits, units } from '../admin/schema'
import type { Office } from './office'
import { hashPassword, newPassword } from './passwords'
import { users } from './schema'

/** The unit at the top of the tree */
export const groupUnit = { bmid: '101', bmmc: '沐禾集团', bmlx: '集团' } as const

/** Every column that can be granted, in the order of the tab homes. */
export const allColumns = tabs.flatMap(entriesOf).flatMap(({ lmid }) => (lmid ? [String(lmid)] : []))

/**
 * Makes the group and its first administrator in an empty office, and returns how to sign in.
 * An office that has users stays as it is.
 */
export async function found(office: Office): Promise<{ dlm: string; password: string } | undefined> {
  const { db } = office
  if (db.select({ yhm: users.yhm }).from(users).limit(1).get()) return
  const password = newPassword()
  const mm = await hashPassword(password)
  const dlm = 'admin'
  office.record({ yhm: '1', xm: '系统' }, '建立集团和管理员', {}, () => {
    db.insert(units).values(groupUnit).run()
    db.insert(users).values({ yhm: '1', dlm, mm, xm: '系统管理员', yhlx: 'yg' }).run()
    db.insert(staff).values({ yhm: '1', xb: '男' }).run()
    db.insert(staffUnits).values({ yhm: '1', bmid: groupUnit.bmid, main: true }).run()
    const columns = allColumns.map((lmid) => ({ yhm: '1', lmid }))
    db.insert(columnRights).values(columns).run()
    db.insert(columnAdministrators).values(columns).run()
  })
  return { dlm, password }
}
