import { actor, asks, key, keyList, type Outcome, text } from '../operation'
import { type ColumnRight, ipdk, type StaffOption } from './staff'

/** A column as the screens for rights show it. */
export interface ColumnRecord extends ColumnRight {
  /** Title of its entry */
  lmmc: string
  /** Tab, section and title, which tell it from every other column */
  mcms: string
}

export interface CountedColumn extends ColumnRecord {
  /** How many present employees hold it, or may grant it */
  yhmcount: number
}

/** `yhmstr` is the whole new set of a column's people. */
const peopleOfColumn = asks({ dlyhm: actor, lmid: key, yhmstr: keyList })

/** Who sees which entry. "gly" refuses a change after which nobody could give rights any more. */
export const columnGrants = {
  /** An employee's columns, all columns, and his whole new set, which `yhmstr` holds */
  getqxlmbyyhm: asks({ yhm: key }).gives<ColumnRecord[]>(),
  getalllm: asks({}).gives<ColumnRecord[]>(),
  setyhmlmqx: asks({ dlyhm: actor, yhm: key, yhmstr: keyList }).gives<Outcome<'gly'>>(),

  /** The columns that the caller may grant, with the numbers of their holders */
  getalllmbyfpyhm: asks({ yhm: key }).gives<CountedColumn[]>(),
  getalllmbyfpyhmgjz: asks({ yhm: key, gjz: text }).gives<CountedColumn[]>(),
  /** The holders of such a column, and the candidates; a save answers their new number. */
  getqxyhbylmidyhm: asks({ lmid: key, yhm: key }).gives<StaffOption[]>(),
  allygcxuniorderxmyhmlmid: asks({ ipdk, gjz: text, lmid: key, yhm: key }).gives<StaffOption[]>(),
  setlmyhmqx: peopleOfColumn.gives<`${number}` | 'sb' | 'gly' | 'zj'>(),

  /** All columns with the numbers of those who may grant them; who these are; a save answers their new number. */
  getalllmfp: asks({}).gives<CountedColumn[]>(),
  getqxyhbylmidfp: asks({ lmid: key }).gives<StaffOption[]>(),
  setlmyhmqxfp: peopleOfColumn.gives<`${number}` | 'sb'>(),
}
