/*
 * Turns one `Grants` store into four operation definitions under the same column; `list` must
 * first be called with the query that yields the objects, while the others are complete as they
 * stand.
 */
import type { Call } from '../../office/operations'
import { byName, named } from '../../office/people'
import type { Grants } from './grants'
import { staffOptions } from './staff-rows'

/** The operations by which the holders of a column grant objects of one kind: products, folders, files. */
export function granting(granted: Grants, column: number, log: string) {
  const may = { column }
  return {
    list: <Form, Row extends { ggid: string }>(objects: (form: Form, call: Call) => Row[]) => ({
      may,
      // An object's `ggid` is matched with `lmid` in the grants, and one without grants counts 0.
      read: (form: Form, call: Call) => granted.counted(call.db, objects(form, call), ({ ggid }) => ggid),
    }),
    holders: { may, read: ({ lmid }: { lmid: string }, { db }: Call) => granted.peopleOf(db, lmid) },
    candidates: { may, read: ({ gjz }: { gjz: string }, { db }: Call) => staffOptions(db, named(gjz)).sort(byName) },
    save: {
      may,
      log,
      // Replaces the present holders: if 5 and 7 hold the object, "7,9" leaves 7 and 9 and returns
      // "2". An empty list removes them, but rows of departed staff stay.
      write: ({ lmid, yhmstr }: { lmid: string; yhmstr: string }, { db }: Call) => granted.setPeople(db, lmid, yhmstr),
    },
  }
}
