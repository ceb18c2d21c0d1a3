import type { PictureRow } from '../attachments/pictures'
import { actor, asks, filled, key, type Outcome } from '../operation'

/** The monthly costs of the branch companies. */
export const cbglx = {
  /** Records the payment with its voucher, a picture in the folder `cbfkfj` / 1 */
  fktg: asks({ ggid: key, fjstr: filled, dlyhm: actor }).gives<Outcome>(),
  /** The documents of a record, in the folder `cbfj` / its month: to look at, and to change */
  cxfj: asks({ ggid: key }).gives<PictureRow[]>(),
  fjxgcx: asks({ ggid: key }).gives<PictureRow[]>(),
}
