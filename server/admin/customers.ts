/*
 * Keeps customers as two rows under one key: the account in `users`, with type "kh", and the
 * number and category in `customers`. The account functions write the first and `save` the second,
 * within one recorded write, so that a refusal by `save` takes the account's change back as well.
 * Reads join the two again and add the category's name. Categories are a catalogue of their own,
 * whose list gains the number of customers in each.
 */
import { asc, count, eq, or, type SQL, sql } from 'drizzle-orm'
import type { CustomerAccount, customerAccounts, khlbglx } from '../../wire/admin/customers'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { customerCategories, customers } from '../families/people/customers.schema'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse, unlessTaken } from '../office/refusals'
import { users } from '../office/schema'
import { addAccount, removeAccount, renameAccount, resetPassword } from './accounts'

const may = { column: Column.customerKeepers }
const categories = catalogue(customerCategories, { name: '客户类别', column: Column.customerCategories })

export const customerAnswers: Answered<typeof customerAccounts> = {
  allygcxunikh: {
    may,
    read({ gjz }, { db }) {
      // `instr` takes the text literally, so "%" and "_" are no wildcards. An empty search is
      // found at position 1 in any text and thus lists everybody.
      const found = [users.xm, users.dlm, customers.khbh].map((column) => sql`instr(${column}, ${gjz.trim()}) > 0`)
      return customersWhere(db, or(...found))
    },
  },
  khyhmcx: { may, read: ({ yhm }, { db }) => customersWhere(db, eq(customers.yhm, yhm)) },
  khjbcx: { may, read: (_, { db }) => categories.rows(db) },
  addkh: {
    may,
    // The customer's key exists only once the account is inserted, so `save` is handed over to run
    // right after that.
    run: (form, call) => addAccount(call, { yhlx: 'kh', log: '新增客户' }, form, (yhm) => save(call.db, yhm, form)),
  },
  updatekh: {
    may,
    log: '修改客户',
    write(form, call) {
      // This comes first because it refuses a key that isn't a customer's. `save` inserts where it
      // finds no row, and would otherwise give an employee a customer row.
      renameAccount(call, 'kh', form)
      save(call.db, form.yhm, form)
      return 'cg'
    },
  },
  deletekh: {
    may,
    log: '删除客户',
    write({ dyhm }, call) {
      removeAccount(call, 'kh', dyhm)
      return 'cg'
    },
  },
  hfmmkh: { may, run: ({ yhm }, call) => resetPassword(call, { yhlx: 'kh', log: '恢复客户密码' }, yhm) },
}

export const customerCategoryAnswers: Answered<typeof khlbglx> = {
  cx: {
    may: categories.add.may,
    read(_, { db }) {
      const sizes = db.select({ jblb: customers.jblb, size: count() }).from(customers).groupBy(customers.jblb).all()
      const sizeOf = new Map(sizes.map(({ jblb, size }) => [jblb, size]))
      // A category without customers is missing from the grouped counts, hence the 0.
      return categories.rows(db).map((category) => ({ ...category, lbcount: sizeOf.get(category.ggid) ?? 0 }))
    },
  },
  add: categories.add,
  update: categories.update,
  delete: categories.remove,
}

/** Customers in the order of their numbers. */
function customersWhere(db: Database, condition?: SQL): CustomerAccount[] {
  return db
    .select({
      id: users.yhm,
      yhm: users.yhm,
      dlm: users.dlm,
      khbh: customers.khbh,
      xm: users.xm,
      jblb: sql<string>`coalesce(cast(${customers.jblb} as text), '')`,
      jbmc: sql<string>`coalesce(${customerCategories.mc}, '')`,
    })
    .from(customers)
    .innerJoin(users, eq(users.yhm, customers.yhm))
    .leftJoin(customerCategories, eq(customerCategories.ggid, customers.jblb))
    .where(condition)
    .orderBy(sql`length(${customers.khbh})`, asc(customers.khbh))
    .all()
}

/**
 * Serves adding and changing alike: a second row for the same `yhm` becomes an update. A number
 * that another customer has is a different conflict, and is refused with "khbhcm".
 */
function save(db: Database, yhm: string, { khbh, khjb: jblb }: { khbh: string; khjb: string }) {
  if (!db.select().from(customerCategories).where(eq(customerCategories.ggid, jblb)).get()) refuse('bd')
  const saving = db
    .insert(customers)
    .values({ yhm, khbh, jblb })
    .onConflictDoUpdate({ target: customers.yhm, set: { khbh, jblb } })
  unlessTaken(() => saving.run(), 'khbhcm')
}
