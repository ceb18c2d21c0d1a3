import { and, eq } from 'drizzle-orm'
import type { PictureFolder } from '../../wire/attachments/pictures'
import type { Database } from '../office/database'
import { pictures } from './schema'

/** Records that name pictures of a folder. A picture that a filed record names can't be deleted. */
export interface PictureUse {
  mlstr: PictureFolder
  /** The sub-folder, for most records the applicant's id, narrows the search. */
  isFiled: (db: Database, subFolder: string, fj: string) => boolean
}

/** Whether the picture lies there, as a record that names it must make sure. */
export function isStored(db: Database, mlstr: PictureFolder, subFolder: string, fj: string): boolean {
  return !!findPicture(db, mlstr, subFolder, fj)
}

export function findPicture(db: Database, mlstr: PictureFolder, subFolder: string, fj: string) {
  const there = and(eq(pictures.fj, fj), eq(pictures.mlstr, mlstr), eq(pictures.subFolder, subFolder))
  return db.select().from(pictures).where(there).get()
}
