import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { staff } from '../families/people/staff.schema'
import { units } from '../families/people/units.schema'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'

const employee = () => key().references(() => staff.yhm)

/** The branch companies whose costs are paid, with their account and their people. */
export const costBranches = sqliteTable(
  'cost_branches',
  {
    ggid: key()
      .primaryKey()
      .references(() => units.bmid),
    /** Account, bank and payee */
    zh: text().notNull(),
    khh: text().notNull(),
    skrxm: text().notNull(),
    /** Head, payment approver, payer and entry clerk */
    fzr: employee().notNull(),
    fkspr: employee().notNull(),
    fkr: employee().notNull(),
    lrr: employee(),
  },
  (t) => [index('cost_branches_of_clerk').on(t.lrr)],
)

export const costRecords = sqliteTable(
  'cost_records',
  {
    id: recordKey(),
    fgsid: key()
      .notNull()
      .references(() => costBranches.ggid),
    /** The month, here too for the index that allows one record in it */
    riqi: text().notNull(),
    /** The account for which the head passed the record; until then that of the branch company holds. */
    zh: text(),
    khh: text(),
    skrxm: text(),
  },
  (t) => [uniqueIndex('cost_records_of_branch').on(t.fgsid, t.riqi)],
)
