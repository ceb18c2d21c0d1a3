import { actor, asks, key } from '../operation'
import { type Added, type Changed, type DictionaryRow, entryFields, type Removed } from './catalogue'

/** The kinds of certificates that employees can hold. */
export const certificateKinds = {
  cx: asks({}).gives<DictionaryRow[]>(),
  add: asks(entryFields).gives<Added>(),
  update: asks({ ...entryFields, id: key }).gives<Changed>(),
  delete: asks({ id: key, dlyhm: actor }).gives<Removed>(),
}
