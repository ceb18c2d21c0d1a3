import { customType } from 'drizzle-orm/sqlite-core'

/**
 * A record's key or a user's id: a number in the database, text everywhere else, as it travels.
 * A text that is no number becomes NULL and so matches no record.
 */
export const key = customType<{ data: string; driverData: number | null }>({
  dataType: () => 'integer',
  toDriver: (value) => (/^\d{1,15}$/.test(value) ? Number(value) : null),
  fromDriver: String,
})
