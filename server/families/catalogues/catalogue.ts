import { asc, eq, type SQL } from 'drizzle-orm'
import { integer, type SQLiteColumn, type SQLiteTable, text } from 'drizzle-orm/sqlite-core'
import type { DictionaryRow } from '../../../wire/admin/catalogue'
import { ownKey } from '../../office/columns'
import type { Database } from '../../office/database'
import type { Call } from '../../office/operations'
import { refuse, unlessTaken } from '../../office/refusals'
import { deleteForGood, freshKey } from './keys'

/** The columns of a list of names with their order, for its table to begin with. */
export const catalogueColumns = () => ({
  ggid: ownKey().primaryKey(),
  mc: text().notNull().unique(),
  sx: integer().notNull().default(0),
})

type CatalogueTable = SQLiteTable & Record<'ggid' | 'mc' | 'sx', SQLiteColumn>

/** Some endpoints call the key `id`. */
type Keyed = { ggid?: string; id?: string }
type Entry = Keyed & { mc: string; sx: string }

/**
 * How a list of names with their order is kept: categories, certificates, cars. A name stands once ("cm"), and what
 * a foreign key refers to stays ("sy").
 */
export function catalogue<T extends CatalogueTable, More = object>(
  table: T,
  kind: {
    /** What an entry is called in the operation log */
    name: string
    /** Whose holders keep the list */
    column: number
    /** The values of further columns, from the form */
    more?: (form: More, call: Call) => Partial<T['$inferInsert']>
    /** What else is saved with an entry, once it has its key */
    after?: (ggid: string, form: More, call: Call) => void
  },
) {
  const may = { column: kind.column }
  const plain: SQLiteTable = table
  const valuesOf = (form: Entry & More, call: Call) => ({
    mc: form.mc.trim(),
    sx: Number(form.sx),
    ...kind.more?.(form, call),
  })
  const keyOf = ({ ggid, id }: Keyed) => ggid || id || refuse()

  return {
    /** All entries, or those under a condition, in their order and with every column */
    rows: (db: Database, condition?: SQL) =>
      db.select().from(plain).where(condition).orderBy(asc(table.sx), asc(table.ggid)).all() as (DictionaryRow &
        T['$inferSelect'])[],
    add: {
      may,
      log: `添加${kind.name}`,
      write(form: Entry & More, call: Call) {
        const ggid = freshKey(call.db, table.ggid)
        const adding = call.db.insert(plain).values({ ...valuesOf(form, call), ggid })
        unlessTaken(() => adding.run())
        kind.after?.(ggid, form, call)
        return `cg${ggid}` as const
      },
    },
    update: {
      may,
      log: `修改${kind.name}`,
      write(form: Entry & More, call: Call) {
        const changing = call.db
          .update(plain)
          .set(valuesOf(form, call))
          .where(eq(table.ggid, keyOf(form)))
        if (!unlessTaken(() => changing.run()).changes) refuse()
        kind.after?.(keyOf(form), form, call)
        return 'cg' as const
      },
    },
    remove: {
      may,
      log: `删除${kind.name}`,
      write(form: Keyed, { db }: Call) {
        deleteForGood(db, table.ggid, keyOf(form))
        return 'cg' as const
      },
    },
  }
}
