/*
 * Sets up an office that has no users yet: the group's unit, one employee account placed in it,
 * and that account's rights. The password is made and hashed first, since the recorded write is
 * synchronous and can't wait for it. Within the write, the unit and the user come before the rows
 * that refer to them.
 */
import { columnAdministrators } from '../families/people/columns.schema'
import { staff } from '../families/people/staff.schema'
import { groupUnit } from '../families/people/units'
import { staffUnits, units } from '../families/people/units.schema'
import type { Office } from '../office/office'
import { hashPassword, newPassword } from '../office/passwords'
import { allColumns } from '../office/rights'
import { columnRights, users } from '../office/schema'
import { chineseDate } from '../office/time'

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
    db.insert(staff).values({ yhm: '1', xb: '男', rzsj: chineseDate() }).run()
    db.insert(staffUnits).values({ yhm: '1', bmid: groupUnit.bmid, main: true }).run()
    // The same rows go into both tables, so he holds each column and also stands as its
    // administrator.
    const columns = allColumns.map((lmid) => ({ yhm: '1', lmid }))
    db.insert(columnRights).values(columns).run()
    db.insert(columnAdministrators).values(columns).run()
  })
  // The database has just the hash, so the password can't be read from there later.
  return { dlm, password }
}
