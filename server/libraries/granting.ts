/*
 * Builds the operations for one level of grants: the objects with their numbers of holders, an
 * object's holders, the people to choose from, and the saving of a choice. All ask for the same
 * column, and only the saving is logged.
 */
import type { GrantRow } from '../../wire/libraries/libraries'
import type { Grants } from '../families/people/grants'
import { staffOptions } from '../families/people/staff-rows'
import { byName, named } from '../office/people'
import type { Call } from '../office/operations'

/** The operations by which the holders of a column grant the objects of one level of a library. */
export function granting(granted: Grants, column: number, log: string) {
  const may = { column }
  return {
    list: <Form>(objects: (form: Form, call: Call) => Omit<GrantRow, 'yhmcount'>[]) => ({
      may,
      // Counts for the objects already gathered, so one that nobody holds stays listed with 0.
      read: (form: Form, call: Call) => granted.counted(call.db, objects(form, call), ({ ggid }) => ggid),
    }),
    holders: { may, read: ({ lmid }: { lmid: string }, { db }: Call) => granted.peopleOf(db, lmid) },
    candidates: { may, read: ({ gjz }: { gjz: string }, { db }: Call) => staffOptions(db, named(gjz)).sort(byName) },
    save: {
      may,
      log,
      write: ({ lmid, yhmstr }: { lmid: string; yhmstr: string }, { db }: Call) => granted.setPeople(db, lmid, yhmstr),
    },
  }
}
