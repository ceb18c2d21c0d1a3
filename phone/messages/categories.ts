import { shallowReactive } from 'vue'
import type { DictionaryRow } from '../../wire/admin/catalogue'
import type { Total } from '../../wire/messages/documents'
import type { NoticeRecord } from '../../wire/messages/flow'
import * as Column from '../../wire/office/columns'
import { read } from '../app/backend'
import { notSet } from '../app/offer'
import { optionChoice } from '../families/option-choice'
import { stateList } from '../families/state-list'

const allCategories = () => read('gw/gwlbx', 'cx', {})
const optionOf = ({ ggid, mc }: DictionaryRow) => ({ value: ggid, text: mc })

/** The category of a document that is being written. */
export const categoryChoice = () => optionChoice(allCategories, optionOf, notSet('公文类别', Column.documentCategories))

/**
 * Documents, one category at a time: the first until the user picks another. The categories are read with the list,
 * so that its place tells of a failure of either, and a tap there mends it.
 */
export function byCategory<Row extends { id: string }>(
  readRows: (lbid: string) => Promise<Row[]>,
  readCategories: () => Promise<DictionaryRow[]> = allCategories,
) {
  const category = shallowReactive({ options: [] as ReturnType<typeof optionOf>[], lbid: '', choose })
  const list = stateList(async () => {
    if (!category.options.length) {
      category.options = (await readCategories()).map(optionOf)
      category.lbid ||= category.options[0]?.value ?? ''
    }
    return category.lbid ? readRows(category.lbid) : []
  })

  function choose(lbid: string) {
    category.lbid = lbid
    list.sel = ''
    return list.rows.loadAnew()
  }

  return { list, category }
}

export type CategoryFilter = ReturnType<typeof byCategory>['category']

/** The same for a tab, which counts the category's documents and those of all categories: "3/7". */
export function countedByCategory(
  readRows: (lbid: string) => Promise<(NoticeRecord & Total)[]>,
  readTotal: () => Promise<Total[]>,
) {
  const total = shallowReactive({ allcount: 0 })
  const { list, category } = byCategory<NoticeRecord>(async (lbid) => {
    const rows = await readRows(lbid)
    total.allcount = (rows[0] ?? (await readTotal())[0]).allcount
    return rows
  })
  function count() {
    const all = total.allcount + list.gained
    return list.rows.value && all ? `${list.rows.value.length}/${all}` : ''
  }
  return { list, category, count }
}
