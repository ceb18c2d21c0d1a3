import { customType } from 'drizzle-orm/sqlite-core'

const numeric = {
  dataType: () => 'integer',
  toDriver: (value: string) => (/^\d{1,15}$/.test(value) ? Number(value) : null),
  fromDriver: String,
}

/**
 * A record's key or a user's id: a number in the database, text everywhere else, as it travels.
 * A text that is no number becomes NULL and so matches no record.
 */
export const key = customType<{ data: string; driverData: number | null }>(numeric)

/** The primary key of a table whose new records get their keys from the database. */
export const ownKey = customType<{ data: string; driverData: number | null; default: true }>(numeric)
