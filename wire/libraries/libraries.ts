import {
  type Added,
  catalogueOf,
  type Changed,
  type DictionaryRow,
  entryFields,
  type Removed,
} from '../admin/catalogue'
import { ipdk, type StaffOption } from '../admin/staff'
import type { OpeningRow } from '../office/view-log'
import { actor, asks, filled, key, keyList, keyOrNone, optional, type Outcome, text, wholeNumber } from '../operation'
import type { ProductRef } from '../products/fields'

/** Where each library's files lie in the data folder, and where phones fetch them: `/rswjfj/<wj>`. */
export const servedFolders = { 'rs/wjglx': 'rswjfj', 'wd/wjglx': 'wdwjfj' } as const

/** A library, by its endpoint */
export type Library = keyof typeof servedFolders

export interface LibraryFileRow {
  wjid: string
  /** The file's own name, with its ending */
  wjmc: string
  /** The last part of its address */
  wj: string
  sx: number
}

/** A folder or a file in a list of grants. */
export interface GrantRow {
  ggid: string
  mc: string
  /** How many present employees hold it */
  yhmcount: number
}

const holders = asks({ lmid: key }).gives<StaffOption[]>()
/** `yhmstr` is the whole new set of holders; the answer is their number. */
const newHolders = asks({ dlyhm: actor, lmid: key, yhmstr: keyList }).gives<`${number}` | 'sb'>()

/** What both libraries answer. `ssggid` is always the key of the folder in which something lies. */
const library = {
  /** The uppermost folders */
  ...catalogueOf(),
  /** Every file of a folder */
  wjfjcx: asks({ ssggid: key }).gives<LibraryFileRow[]>(),
  /** Notes that the caller opens a file, and lists who did, the latest first. */
  wjfjckjl: asks({ wjid: key, dlyhm: actor }).gives<Outcome>(),
  ckqkcx: asks({ wjid: key }).gives<OpeningRow[]>(),

  /** The grants of the uppermost folders */
  getallwjmc: asks({}).gives<GrantRow[]>(),
  getqxyhbyggid: holders,
  setwjyhmqx: newHolders,
  allygcxuniorderxm: asks({ ipdk, gjz: text }).gives<StaffOption[]>(),
}

/** The HR library: folders of files. Who holds a folder reads all of it. */
export const hrLibrary = {
  ...library,
  cxbyyhm: asks({ yhm: key }).gives<DictionaryRow[]>(),
}

/** The key of a product's folder is that of the product, and so is its name, whatever `mc` says. */
const productFolder = { mc: filled, sx: wholeNumber, id: key, dlyhm: actor }

/** The archive: a folder for a product, folders in that ("2j"), and files in those ("3j"). */
export const archive = {
  ...library,
  /** The products that have no folder yet */
  bfmccx: asks({}).gives<ProductRef[]>(),
  add: asks(productFolder).gives<Added>(),
  update: asks(productFolder).gives<Changed>(),

  cx2j: asks({ ssggid: key }).gives<DictionaryRow[]>(),
  add2j: asks({ ...entryFields, id: optional(keyOrNone), ssggid: key }).gives<Added>(),
  update2j: asks({ ...entryFields, id: key, ssggid: key }).gives<Changed>(),
  delete2j: asks({ id: key, ssggid: key, dlyhm: actor }).gives<Removed>(),
  updatewjsx: asks({ sx: wholeNumber, id: key, ssggid: key, dlyhm: actor }).gives<Outcome>(),

  getallwjmc2j: asks({ ssggid: key }).gives<GrantRow[]>(),
  getqxyhbyggid2j: holders,
  setwjyhmqx2j: newHolders,
  getallwjmc3j: asks({ ssggid: key }).gives<GrantRow[]>(),
  getqxyhbyggid3j: holders,
  setwjyhmqx3j: newHolders,

  /** What the user holds, level by level */
  cxbyyhmsq: asks({ yhm: key }).gives<DictionaryRow[]>(),
  cxbyyhm2jsq: asks({ yhm: key, ssggid: key }).gives<DictionaryRow[]>(),
  cxbyyhm3jsq: asks({ ssggid: key, yhm: key }).gives<LibraryFileRow[]>(),
  /** The folders that he holds of a product whose record he may see. Of these he reads every file, by `wjfjcx`. */
  cxbyyhm2j: asks({ yhm: key, ssggid: key }).gives<DictionaryRow[]>(),
}
