// An audience may be tens of thousands. As one JSON text they pass in and out of the database much faster than one
// by one, and no statement runs out of parameters.

import { type SQL, sql } from 'drizzle-orm'
import type { Database } from '../office/database'

/** A table that has a row for each of these, in its column `value` */
export const rowsOf = (values: unknown[]) => sql`json_each(${JSON.stringify(values)})`

/** Selects rows as their bare values. */
export function manyRows<Row extends unknown[]>(db: Database, columns: SQL, from: SQL): Row[] {
  const [[rows]] = db.values<[string]>(sql`select json_group_array(json_array(${columns})) from ${from}`)
  return JSON.parse(rows)
}
