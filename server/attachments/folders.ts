import type { PictureFolder, RecordFolder } from '../../wire/attachments/pictures'
import * as Column from '../../wire/office/columns'
import { keepsFileOf } from '../families/people/staff-access'
import type { Place } from '../families/pictures/uploads'
import type { Database } from '../office/database'
import { hasTurnBehind, holdsColumn } from '../office/rights'
import type { Caller } from '../office/sessions'

interface Folder {
  /** The sub-folders that there are. The `owner` named in one stores pictures there. */
  subFolder: RegExp
  /**
   * Who holds one of these columns stores pictures there too, and may delete those of others. Who has a turn on
   * such a screen stores them without the column.
   */
  columns: number[]
}

const own: Folder = { subFolder: /^(?<owner>[1-9]\d{0,14})$/, columns: [] }
const month = /^\d{4}-(0[1-9]|1[0-2])$/

export const recordFolders: Record<RecordFolder, Folder> = {
  qjfj: own,
  jbfj: own,
  kqbqfj: own,
  bxfj: own,
  cgfj: own,
  yzfj: own,
  // The plan's kind, and the month of week plans or the year of all others
  jhfj: {
    subFolder: /^(?<owner>[1-9]\d{0,14})\/(zjh\d{4}-(0[1-9]|1[0-2])|(bm|gs|jt)?(yjh|jdjh|bnjh|qnjh)\d{4})$/,
    columns: [],
  },
  tzfj: { subFolder: month, columns: [Column.staffNoticeAuthors, Column.noticeKeepers, Column.customerNoticeAuthors] },
  // A month, or the key of a document category
  gwfj: { subFolder: /^(\d{4}-(0[1-9]|1[0-2])|\d{1,15})$/, columns: [Column.documentAuthors, Column.documentKeepers] },
  wdhtfj: { subFolder: /^1$/, columns: [Column.contractWriters] },
  bxfkfj: { subFolder: /^2019$/, columns: [Column.cashiers] },
  cbfkfj: { subFolder: /^1$/, columns: [Column.costPayers] },
}

export const folders: Record<PictureFolder, Folder> = {
  ...recordFolders,
  ygfj: own,
  // Portraits lie in the folder itself.
  ygzp: { subFolder: /^\.$/, columns: [] },
  cbfj: { subFolder: month, columns: [Column.costClerks] },
}

/** Whether the place exists and the user may store pictures there. Customers attach nothing. */
export function mayStore(db: Database, caller: Caller, place: Place): boolean {
  const { subFolder, columns } = folders[place.mlstr]
  const found = subFolder.exec(place.subFolder)
  if (!found || caller.yhlx !== 'yg') return false
  return found.groups?.owner === caller.yhm || keeps(db, caller, place) || hasTurnBehind(db, caller.yhm, columns)
}

/** Whether the user keeps the place: by a column, or as the keeper of an employee's file. */
export function keeps(db: Database, { yhm }: Caller, { mlstr, subFolder }: Place): boolean {
  return mlstr === 'ygfj' ? keepsFileOf(db, yhm, subFolder) : holdsColumn(db, yhm, folders[mlstr].columns)
}
