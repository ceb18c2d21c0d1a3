import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key } from '../../office/columns'
import { staff } from './staff.schema'
import { units } from './units.schema'

/** The managers of a unit, who decide on requests of its staff. */
export const unitManagers = sqliteTable(
  'unit_managers',
  {
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
  },
  (t) => [primaryKey({ columns: [t.bmid, t.yhm] }), index('units_of_manager').on(t.yhm)],
)

/** The units that a leader supervises. */
export const supervisedUnits = sqliteTable(
  'supervised_units',
  {
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    bmid: key()
      .notNull()
      .references(() => units.bmid),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.bmid] }), index('supervisors_of_unit').on(t.bmid)],
)

/** The leaders in charge who may be asked to approve requests of a kind. */
export const leaders = sqliteTable(
  'leaders',
  {
    /**
     * Leave, missed clock-in, overtime, reimbursement, seal use; then the approvers of reimbursements,
     * of group plans and of costs, whose sets are kept apart; and who is reminded of products' settlement days.
     */
    lx: text({ enum: ['qj', 'bq', 'jb', 'bx', 'yz', 'cwbx', 'jtjh', 'cb', 'qsr'] }).notNull(),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** Place in the list */
    sx: integer().notNull(),
  },
  (t) => [primaryKey({ columns: [t.lx, t.yhm] })],
)

/** Who made an employee's account, and so was told its first password. */
export const accountMakers = sqliteTable('account_makers', {
  yhm: key()
    .primaryKey()
    .references(() => staff.yhm, { onDelete: 'cascade' }),
  maker: key()
    .notNull()
    .references(() => staff.yhm, { onDelete: 'cascade' }),
})
