import { asks, key, optional, text, written } from '../operation'
import type { PictureRow } from './pictures'

/** A titled set of pictures in an employee's file. */
export interface AttachmentSet {
  btid: string
  /** Owner: the pictures lie in the folder `ygfj` / his id */
  yhm: string
  bt: string
  /** Order among the owner's sets */
  sx: number
  /** Number of pictures */
  fjcount: number
}

/** The operations on an employee's sets, a part of those on staff accounts. */
export const attachmentSets = {
  cxfjbtyhm: asks({ yhm: key }).gives<AttachmentSet[]>(),
  cxfjyhm: asks({ yhm: key, btid: key }).gives<PictureRow[]>(),
  /** Gives the set another title (and order) and lists its pictures; "sb" when another set has that title */
  grfjbtxgcx: asks({ yhm: key, btid: key, btmc: written, btsx: optional(text) }).gives<
    (PictureRow & { bt: string })[] | 'sb'
  >(),
}
