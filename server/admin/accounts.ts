// What the accounts of employees and of customers have in common.

import { and, eq } from 'drizzle-orm'
import { hash } from 'node:crypto'
import type { Call, WaitingCall } from '../office/operations'
import { refuse, unlessInUse, unlessTaken } from '../office/refusals'
import { hashPassword, isPassword, newPassword } from '../office/passwords'
import { users } from '../office/schema'

type UserType = typeof users.$inferSelect.yhlx
type Names = { dlm: string; xm: string }

/** Signing in trims the login name, so one with a blank at its end would never be found. */
const trimmed = ({ dlm, xm }: Names) => ({ dlm: dlm.trim(), xm: xm.trim() })

/** Who keeps customers gets at no employee's account through them, nor the other way round. */
const theUser = (yhlx: UserType, yhm: string) => and(eq(users.yhm, yhm), eq(users.yhlx, yhlx))

/**
 * Makes an account, which `furnish` completes, and answers with its first password.
 *
 * No password is kept that could be told again after a lost answer. So it follows from the request's idempotency
 * key and its form, which holds the secret key of the caller's sign-in: a repeat comes to the same password, and
 * learns it only if it still opens the account.
 */
export async function addAccount(
  { office, db, caller, idempotencyKey }: WaitingCall,
  kind: { yhlx: UserType; log: string },
  form: Names & { dlyhm: string },
  furnish: (yhm: string) => void,
) {
  const password = newPassword(
    idempotencyKey ? hash('sha256', idempotencyKey + JSON.stringify(form), 'buffer') : undefined,
  )
  const mm = await hashPassword(password)
  const names = trimmed(form)
  const namesake = db.select({ mm: users.mm }).from(users).where(eq(users.dlm, names.dlm)).get()
  if (namesake) return (await isPassword(password, namesake.mm)) ? (`cg${password}` as const) : refuse('cm')

  const subject = { yhm: '' }
  office.record(caller, kind.log, subject, () => {
    subject.yhm = db
      .insert(users)
      .values({ ...names, mm, yhlx: kind.yhlx })
      .returning()
      .get().yhm
    furnish(subject.yhm)
  })
  return `cg${password}` as const
}

export function renameAccount({ office, db }: Call, yhlx: UserType, form: Names & { yhm: string }) {
  const renaming = db.update(users).set(trimmed(form)).where(theUser(yhlx, form.yhm))
  if (!unlessTaken(() => renaming.run()).changes) refuse()
  office.sessions.forget(form.yhm)
}

/** Answers with a new password, and signs out whoever came in with the old one. */
export async function resetPassword({ office, db, caller }: Call, kind: { yhlx: UserType; log: string }, yhm: string) {
  const password = newPassword()
  const mm = await hashPassword(password)
  office.record(caller, kind.log, { yhm }, () => {
    if (!db.update(users).set({ mm }).where(theUser(kind.yhlx, yhm)).run().changes) refuse()
    // Who resets his own stays: were this answer lost, he could never sign in again.
    if (yhm !== caller.yhm) office.sessions.end(yhm)
  })
  return `cg${password}` as const
}

export function removeAccount({ office, db }: Call, yhlx: UserType, yhm: string) {
  if (!unlessInUse(() => db.delete(users).where(theUser(yhlx, yhm)).run()).changes) refuse()
  office.sessions.end(yhm)
}
