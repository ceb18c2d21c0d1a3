import { asks } from '../operation'
import type { DictionaryRow } from './catalogue'

/** The kinds of certificates that employees can hold. */
export const certificateKinds = {
  cx: asks({}).gives<DictionaryRow[]>(),
}
