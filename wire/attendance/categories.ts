import { type Added, type Changed, type DictionaryRow, entryFields, type Removed } from '../admin/catalogue'
import type { StaffOption } from '../admin/staff'
import { actor, asks, key, keyList, keyOrNone } from '../operation'

/** An attendance category with its responsible persons: their ids, and their names as one text. */
export interface AttendanceCategory extends DictionaryRow {
  fzr: string
  xm: string
}

export const categories = {
  lbcx: asks({}).gives<DictionaryRow[]>(),
  lbcxfzr: asks({}).gives<AttendanceCategory[]>(),
  getlbfzr: asks({ ggid: key }).gives<StaffOption[]>(),
  lbadd: asks({ ...entryFields, ggid: keyOrNone, fzr: keyList }).gives<Added>(),
  lbupdate: asks({ ...entryFields, ggid: key, fzr: keyList }).gives<Changed>(),
  lbdelete: asks({ ggid: key, dlyhm: actor }).gives<Removed>(),
}
