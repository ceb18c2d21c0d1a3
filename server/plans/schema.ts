import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { contentTypes, type Grade } from '../../wire/plans/plans'
import { units } from '../families/people/units.schema'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { users } from '../office/schema'

/** The plans of all kinds. */
export const plans = sqliteTable(
  'plans',
  {
    id: recordKey(),
    /** Kind, period, author and unit: together they name one plan at most. */
    word: text().notNull(),
    riqi: text().notNull(),
    zc: text().notNull(),
    yhm: key()
      .notNull()
      .references(() => users.yhm),
    /** The group, where the plan is written for no unit: an index would take two NULLs for different. */
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    nrlx: text({ enum: contentTypes }).notNull(),
    /** The day on which it was last sent */
    tjrq: text().notNull(),
    /** Summed up in words ("1") or in pictures ("2"), and on which day */
    zjlx: text({ enum: ['', '1', '2'] })
      .notNull()
      .default(''),
    zjrq: text().notNull().default(''),
    pjnr: text().$type<Grade | ''>().notNull().default(''),
    /** The texts of plan and summary */
    nr: text().notNull(),
    zjnr: text().notNull().default(''),
  },
  (t) => [uniqueIndex('plans_of_period').on(t.word, t.riqi, t.zc, t.yhm, t.bmid), index('plans_of_unit').on(t.bmid)],
)
