import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { serviceStates } from '../../wire/requests/vehicles'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { staff } from '../families/people/staff.schema'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { users } from '../office/schema'

const serviceState = () => text({ enum: serviceStates }).notNull().default('可用')

export const cars = sqliteTable('cars', {
  ...catalogueColumns(),
  zt: serviceState(),
  /** Explanation, with "#123000#" for each line break */
  sm: text().notNull().default(''),
})

export const drivers = sqliteTable('drivers', {
  yhm: key()
    .primaryKey()
    .references(() => staff.yhm, { onDelete: 'cascade' }),
  /** Place in the list */
  sx: integer().notNull(),
  zt: serviceState(),
})

export const vehicleBookings = sqliteTable(
  'vehicle_bookings',
  {
    id: recordKey(),
    ksrq: text().notNull(),
    jsrq: text().notNull(),
    sysm: text().notNull(),
    clyq: text().notNull(),
    cl: key().references(() => cars.ggid),
    /** The person who drives: he stays named here when he is a driver no longer. */
    sj: key().references(() => users.yhm),
  },
  // Few trips end after a given time, however long the history grows.
  (t) => [index('vehicle_bookings_by_end').on(t.jsrq)],
)
