import { and, eq, isNull } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type { Database } from '../office/database'
import { refuse } from '../office/refusals'
import { columnRights, users } from '../office/schema'

/** Who holds this column can give every right to anybody. */
const administration = String(Column.administrators)

/**
 * Ends a write that would lock the office out: somebody who isn't leaving must still be able to give rights.
 * Call it after the change, within the same transaction.
 */
export function keepAnAdministrator(db: Database) {
  const remaining = db
    .select({ yhm: users.yhm })
    .from(columnRights)
    .innerJoin(users, eq(users.yhm, columnRights.yhm))
    .where(and(eq(columnRights.lmid, administration), eq(users.yhlx, 'yg'), isNull(users.lgrq)))
    .get()
  if (!remaining) refuse('gly')
}
