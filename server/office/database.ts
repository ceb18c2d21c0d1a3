import Sqlite from 'better-sqlite3'
import { Column, type DriverValueDecoder, is, type SQL } from 'drizzle-orm'
import { type BetterSQLite3Database, drizzle } from 'drizzle-orm/better-sqlite3'
import { migrate } from 'drizzle-orm/better-sqlite3/migrator'
import { fileURLToPath } from 'node:url'

export type Database = BetterSQLite3Database & { $client: Sqlite.Database }

const migrationsFolder = fileURLToPath(new URL('../migrations', import.meta.url))

/** Opens the database file, creating or migrating it. Every answered write is on the disk. */
export function openDatabase(file: string): Database {
  const client = new Sqlite(file)
  client.pragma('journal_mode = WAL')
  client.pragma('synchronous = FULL')
  // A migration that builds a table anew drops the old one, which must take no other rows along.
  client.pragma('foreign_keys = OFF')
  const db = drizzle(client, { casing: 'snake_case' })
  migrate(db, { migrationsFolder })
  client.pragma('foreign_keys = ON')
  return db
}

/** A query that is built and compiled once for a database, for what everybody asks at the same time. */
export function prepared<Query>(build: (db: Database) => { prepare(): Query }): (db: Database) => Query {
  const queries = new WeakMap<Database, Query>()
  return (db) => queries.get(db) ?? queries.set(db, build(db).prepare()).get(db)!
}

type Decoder = DriverValueDecoder<unknown, unknown>

/**
 * What `all()` would make of the bare values of a query with these fields. That works out anew for every value what
 * it is, and for a wide list of thousands of rows takes nearly as long as the database.
 */
export function rowsFrom(fields: Record<string, Column | SQL>, values: unknown[][]): unknown[] {
  const names = Object.keys(fields)
  const decoders = Object.values(fields).map((field): Decoder =>
    is(field, Column) ? field : (field as SQL & { decoder: Decoder }).decoder,
  )
  const empty: Record<string, unknown> = Object.fromEntries(names.map((name) => [name, null]))
  return values.map((bare) => {
    const row = { ...empty }
    for (let place = 0; place < names.length; place++) {
      if (bare[place] !== null) row[names[place]] = decoders[place].mapFromDriverValue(bare[place])
    }
    return row
  })
}
