import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { approvalTypes } from '../../wire/finance/claims'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { batchItems } from '../families/road/batches.schema'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { users } from '../office/schema'

export const claims = sqliteTable(
  'claims',
  {
    id: recordKey(),
    bxsm: text().notNull(),
    splx: text({ enum: approvalTypes }).notNull(),
    /** The payment approver whom the applicant chose; a draft has none yet. */
    fkspr: key().references(() => users.yhm),
    /** Method and day of the payment */
    fkfs: text().notNull().default(''),
    fkrq: text().notNull().default(''),
  },
  (t) => [index('claims_by_payment').on(t.fkrq)],
)

export const expenseCategories = sqliteTable('expense_categories', catalogueColumns())

/** The category under which the cashier has filed each item. */
export const filedExpenses = sqliteTable(
  'filed_expenses',
  {
    item: integer()
      .primaryKey()
      .references(() => batchItems.ggid, { onDelete: 'cascade' }),
    lb: key()
      .notNull()
      .references(() => expenseCategories.ggid),
  },
  (t) => [index('expenses_of_category').on(t.lb)],
)
