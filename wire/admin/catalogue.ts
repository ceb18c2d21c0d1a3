import { actor, asks, type Field, key, keyOrNone, optional, type Outcome, upTo, wholeNumber } from '../operation'

/** An entry of a list of names with their order. */
export interface DictionaryRow {
  ggid: string
  mc: string
  sx: number
}

/** How many characters a name may have: of a person, a unit, a category */
export const longestName = 50
export const name: Field = { accepts: (value) => value.trim() !== '' && upTo(longestName).accepts(value) }

/** The fields with which an entry is added or changed, beside its key. */
export const entryFields = { mc: name, sx: wholeNumber, dlyhm: actor }

/** "cg" and the new key; "cm" when the name is taken */
export type Added = Outcome<'cm'> | `cg${string}`
export type Changed = Outcome<'cm'>
/** "sy" when it is in use */
export type Removed = Outcome<'sy'>

/** An endpoint that keeps nothing but names with their order. */
export const catalogueOf = <Row extends DictionaryRow = DictionaryRow>() => ({
  cx: asks({}).gives<Row[]>(),
  add: asks({ ...entryFields, id: optional(keyOrNone) }).gives<Added>(),
  update: asks({ ...entryFields, id: key }).gives<Changed>(),
  delete: asks({ id: key, dlyhm: actor }).gives<Removed>(),
})
