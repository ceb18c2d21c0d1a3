import type { PictureFolder, RecordFolder } from '../../wire/attachments/pictures'
import { baseAddress } from '../app/server-address'
import { openPage } from '../pages'

/** The pictures that a form keeps, as the upload pages hand them back. */
export interface AttachmentList {
  /** Names joined by ",", the empty text when there are none */
  fjstr: string
  /** Their number; the empty text, never 0, when there are none */
  fjcount: number | ''
}

/** Address of a stored picture, by its folder kind, its sub-folder and its name. */
export function storedPicture(mlstr: PictureFolder, yhm: string, name: string) {
  return `${baseAddress()}${mlstr}/${yhm}/${name}`
}

/** Shows the pictures that a record names in `fj`, from the sub-folder `yhm` of the folder kind `mlstr`. */
export function showPictures(pictures: { mlstr: RecordFolder; yhm: string; fj: string }) {
  openPage(pictures.fj.includes(',') ? 'pages/gr/imageShowduof' : 'pages/gr/imageShowonef', pictures)
}
