/*
 * Lists, adds, changes and deletes the investors of a product, directly in their table rather than
 * through a review. Each write depends on the product's contract run twice: `mayKeep` asks whether
 * the caller may write it, `notUnderReview` whether it may change now. `valuesOf` prepares what is
 * added or changed and refuses a name the product already has.
 */
import { and, eq, ne } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import { eachOf, investorKeys } from '../../wire/products/fields'
import type { investorKeeping } from '../../wire/products/stages'
import { investorsOf, productRefs } from '../families/products/products'
import { investors, products } from '../families/products/schema'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { runs } from './runs'

type Form = Received<typeof investorKeeping.tzzxxadd>

/** Investors are kept by who writes the product's contract, and stored at once, unless that is under review. */
const mayKeep = ({ pc }: { pc: string }, call: Call) => runs.contract.isOpenTo(call, pc)

export const investorAnswers: Answered<typeof investorKeeping> = {
  tzzxxcx: {
    // The caller must also give his own user name as `sqr`.
    may: (fields, call) => fields.sqr === call.caller.yhm && mayKeep(fields, call),
    read: ({ pc }, { db }) => investorsOf(db, pc),
  },
  tzzxxadd: {
    may: mayKeep,
    log: '添加投资者',
    write(form, call) {
      // A product without a contract run is open to whoever writes contracts, and an unknown
      // number has no run either, so the product itself is looked up.
      if (!productRefs(call.db, eq(products.cpid, form.pc)).length) refuse()
      runs.contract.notUnderReview(call.db, form.pc)
      call.db
        .insert(investors)
        .values({ cpid: form.pc, ...valuesOf({ ...form, id: '' }, call) })
        .run()
      return `cg${form.pc}`
    },
  },
  tzzxxupdate: {
    may: mayKeep,
    log: '修改投资者',
    write(form, call) {
      runs.contract.notUnderReview(call.db, form.pc)
      // The right was checked for `form.pc` alone. Matching the product too keeps the form from
      // changing an investor of another one; no row changed means refusal.
      const his = and(eq(investors.ggid, Number(form.id)), eq(investors.cpid, form.pc))
      if (!call.db.update(investors).set(valuesOf(form, call)).where(his).run().changes) refuse()
      return `cg${form.pc}`
    },
  },
  tzzxxdelete: {
    may: { column: Column.contractWriters },
    log: '删除投资者',
    write({ ggid }, call) {
      // The form brings only the investor's number, so the product is learned from the deleted row
      // and the checks follow. A refusal has to undo the deletion, so this depends on running in a
      // transaction.
      const gone = call.db
        .delete(investors)
        .where(eq(investors.ggid, Number(ggid)))
        .returning({ pc: investors.cpid })
        .get()
      if (!gone || !mayKeep(gone, call)) refuse()
      runs.contract.notUnderReview(call.db, gone.pc)
      return 'cg'
    },
  },
}

/** The values of the form, unless another investor of the product has the name. */
function valuesOf(form: Form, { db }: Call) {
  // Leaves out the row being changed, which would otherwise be its own namesake when saved under
  // the same name.
  const isOther = and(eq(investors.cpid, form.pc), ne(investors.ggid, Number(form.id)))
  const namesake = db
    .select({ ggid: investors.ggid })
    .from(investors)
    .where(and(isOther, eq(investors.tzzmc, form.tzzmc)))
    .get()
  // Only the investor's own fields are taken, so `pc` and `id` never reach the table from here.
  return namesake ? refuse('cm') : eachOf(investorKeys, (key) => form[key])
}
