import { matching } from '../operation'

/** The name of one stored picture, and the same where there may be none */
export const picture = matching(/^[^,]+$/)
export const pictureOrNone = matching(/^[^,]*$/)

/** Folders of the pictures that belong to records, as the upload pages and the viewers name them (`mlstr`). */
export type RecordFolder =
  /** Leave, overtime, missed clock-in, reimbursement, purchase and seal use */
  | 'qjfj'
  | 'jbfj'
  | 'kqbqfj'
  | 'bxfj'
  | 'cgfj'
  | 'yzfj'
  /** Plans and their summaries */
  | 'jhfj'
  /** Notices and official documents */
  | 'tzfj'
  | 'gwfj'
  /** Product contracts */
  | 'wdhtfj'
  /** Vouchers of paid reimbursements and paid costs */
  | 'bxfkfj'
  | 'cbfkfj'

/** All folders: also employees' titled sets, cost documents and portraits, which have endpoints of their own. */
export type PictureFolder = RecordFolder | 'ygfj' | 'cbfj' | 'ygzp'

/**
 * What an upload answers in place of the stored name: over 10 MB, over 50 megapixels, the office's disk is nearly
 * full, failed, no jpg, gif or png picture.
 */
export type UploadRefusal = 'dy10' | 'dy50' | 'kjbz' | 'sb' | 'ftp'

/** A stored picture, by its name in the folder. */
export interface PictureRow {
  fj: string
}
