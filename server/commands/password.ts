// npm run password -- <login name>

import { eq } from 'drizzle-orm'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { theOffice } from '../office/office'
import { hashPassword, newPassword } from '../office/passwords'
import { isPresent } from '../office/people'
import { users } from '../office/schema'
import { settings, stop } from '../office/settings'
import { ownOffice } from './own-office'

const [dlm] = process.argv.slice(2)
if (!dlm) stop('Say whose password is forgotten: npm run password -- admin')
// Checked before `ownOffice`, so that a mistyped folder is neither locked nor opened as an office.
if (!existsSync(join(settings.dataFolder, 'office.db'))) {
  stop(`There is no office in ${settings.dataFolder}. MUHE_DATA says where it is.`)
}

// An open office would go on knowing who came in with the old password.
const office = ownOffice('Close it for a moment.')
const { db } = office
const { yhm, xm } = db.select().from(users).where(eq(users.dlm, dlm)).get() ?? stop(`Nobody has the login name ${dlm}.`)
if (!isPresent(db, yhm)) stop(`${xm} has left the company, and can’t sign in with any password.`)

const password = newPassword()
/**
 * Hashing is asynchronous, while the callback below runs straight through, so the hash must be
 * ready beforehand.
 */
const mm = await hashPassword(password)
office.record(theOffice, '在服务器上重置密码', { yhm }, () => {
  db.update(users).set({ mm }).where(eq(users.yhm, yhm)).run()
  // Ends the person's sessions along with the change, so a phone signed in with the old password
  // has to sign in again.
  office.sessions.end(yhm)
})
office.close()
// The table holds only the hash, so the password can be read here and nowhere later.
console.log(`${xm} signs in with the login name ${dlm} and the password ${password}`)
