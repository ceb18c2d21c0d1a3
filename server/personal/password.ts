/*
 * Lets a signed-in user change his own password, under two operation names with the same code. The
 * new password is examined first, so an unfit one costs no try at the brake; then the old one is
 * checked, and the new hash is stored only if the old hash still stands.
 */
import { and, eq } from 'drizzle-orm'
import { faultOfPassword, type passwordChange as operations } from '../../wire/personal/password'
import type { Answer, Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { hashPassword, isPassword } from '../office/passwords'
import { users } from '../office/schema'

const change: Answer<typeof operations.xgmm> = {
  may: 'signed-in',
  async run({ ymm, xmm }, { office, db, caller, keep, connection: { address } }) {
    if (faultOfPassword(xmm)) refuse()
    const own = eq(users.yhm, caller.yhm)
    const { dlm, mm: old } = db.select().from(users).where(own).get()!
    const attempt = { dlm, yhm: caller.yhm, address, knownBy: 'session' } as const
    if (!(await office.brake.check(attempt, () => isPassword(ymm, old)))) refuse('ycw')
    const mm = await hashPassword(xmm)
    return office.record(caller, '修改密码', {}, () => {
      // Hashing takes a while, in which an administrator may have reset the password.
      const changing = db
        .update(users)
        .set({ mm })
        .where(and(own, eq(users.mm, old)))
      // No changed row means that the hash was replaced meanwhile, so `ymm` no longer holds and
      // gets the same 'ycw' as a wrong one.
      return changing.run().changes ? keep('cg' as const) : refuse('ycw')
    })
  },
}

export const passwordChange: Answered<typeof operations> = { xgmm: change, xgmmkh: change }
