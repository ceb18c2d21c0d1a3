/*
 * Inserts the expense categories and the purchase categories, numbering each kind from 1 in the
 * order written. The buyers are given by login name and turned into user keys by idOf, so a caller
 * needs to supply only that lookup.
 */
import { expenseCategories } from '../finance/claims.schema'
import type { Database } from '../office/database'
import { purchaseCategories } from '../requests/purchases.schema'

/** The categories of expenses, and those of purchases with who buys for them. */
export function addBatchCategories(db: Database, idOf: (dlm: string) => string) {
  const expenses = ['交通费', '住宿费', '业务招待费', '办公费', '培训费']
  db.insert(expenseCategories)
    .values(expenses.map((mc, index) => ({ mc, sx: index + 1 })))
    .run()
  const goods = Object.entries({ 办公用品: 'fenghaiyan', 电子设备: 'xuwenbin', 会务物资: 'fenghaiyan' })
  db.insert(purchaseCategories)
    .values(goods.map(([mc, dlm], index) => ({ mc, sx: index + 1, fzr: idOf(dlm) })))
    .run()
}
