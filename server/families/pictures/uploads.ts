import type { PictureFolder } from '../../../wire/attachments/pictures'
import type { Call } from '../../office/operations'

/** The fields of an upload or a deletion */
export type Form = Record<string, string>

/** A place for pictures, as the forms of uploads and the addresses of pictures name it. */
export interface Place {
  mlstr: PictureFolder
  subFolder: string
}

/** An address that stores pictures by POST and deletes them by GET. */
export interface UploadEndpoint {
  /** The operation codes of the two */
  addCode: string
  deleteCode: string
  /** Where the form's picture lies */
  place(form: Form): Place | undefined
  /** Files a stored picture with what it belongs to. */
  file?(call: Call, form: Form, fj: string): void
  /**
   * Takes a picture that is to be deleted from what it belongs to, or turns the caller away. Without this, a picture
   * is deleted by who stored it or keeps its folder, unless a record names it.
   */
  release?(call: Call, fj: string): void
}
