import { and, asc, eq, inArray, ne, notExists, type SQL, sql } from 'drizzle-orm'
import type { PictureFolder } from '../../../wire/attachments/pictures'
import type { Database } from '../../office/database'
import { refuse } from '../../office/refusals'
import { records } from '../../office/schema'
import { type PictureList, pictures, recordPictures } from './schema'

/** Pictures as a form names them: joined by ",", from one sub-folder of a folder. */
export interface NamedPictures {
  mlstr: PictureFolder
  subFolder: string
  fjstr: string
  /** The record's list that they are, where it has a second one from the folder */
  list?: PictureList
}

/** How many pictures a form can name */
const most = 30

/**
 * Here a picture is found in whatever sub-folder it is looked for. That is the month of its upload or a category,
 * and either may have changed by the time it is filed.
 */
const byNameAlone: PictureFolder[] = ['tzfj', 'gwfj']

export function findPicture(db: Database, mlstr: PictureFolder, subFolder: string, fj: string) {
  const inSubFolder = byNameAlone.includes(mlstr) ? undefined : eq(pictures.subFolder, subFolder)
  const there = and(eq(pictures.fj, fj), eq(pictures.mlstr, mlstr), inSubFolder)
  return db.select().from(pictures).where(there).get()
}

/** Gives a record these pictures, in place of those that it had in the list. Each must be stored there. */
export function attach(db: Database, record: string, { mlstr, subFolder, fjstr, list = mlstr }: NamedPictures) {
  const names = new Set(fjstr ? fjstr.split(',') : [])
  if (names.size > most) refuse()
  db.delete(recordPictures).where(ofRecord(record, list)).run()
  for (const fj of names) {
    if (!findPicture(db, mlstr, subFolder, fj)) refuse()
    attachOne(db, record, list, fj)
  }
}

/** Moves into their sub-folder those of the pictures that the user stored elsewhere, unless another record has them. */
export function gather(db: Database, yhm: string, { mlstr, subFolder, fjstr }: NamedPictures, record: string) {
  const ofOthers = db
    .select()
    .from(recordPictures)
    .where(and(eq(recordPictures.fj, pictures.fj), ne(recordPictures.record, record)))
  const his = and(inArray(pictures.fj, fjstr.split(',', most)), eq(pictures.mlstr, mlstr), eq(pictures.yhm, yhm))
  db.update(pictures)
    .set({ subFolder })
    .where(and(his, notExists(ofOthers)))
    .run()
}

/** Gives a record one more picture, behind those that it has. */
export function attachOne(db: Database, record: string, mlstr: PictureList, fj: string) {
  db.insert(recordPictures).values({ record, mlstr, fj }).run()
}

/** Takes a picture from the record that names it, and returns that record's key. */
export function detach(db: Database, fj: string): string | undefined {
  return db.delete(recordPictures).where(eq(recordPictures.fj, fj)).returning().get()?.record
}

/** The names of a record's pictures from a folder. */
export function attached(db: Database, record: string, mlstr: PictureList): string[] {
  const rows = db.select().from(recordPictures).where(ofRecord(record, mlstr)).orderBy(asc(recordPictures.id)).all()
  return rows.map(({ fj }) => fj)
}

/** Whether a record names the picture, which then has to stay. */
export function isFiled(db: Database, fj: string): boolean {
  return !!db.select().from(recordPictures).where(eq(recordPictures.fj, fj)).get()
}

/** Column of a list of records: the names of each one's pictures from a folder, joined by ",". */
export const pictureNames = (mlstr: PictureList): SQL<string> =>
  ofEach(mlstr, sql`coalesce(group_concat(${recordPictures.fj}, ',' order by ${recordPictures.id}), '')`)

/** Column of a list of records: how many pictures each one has from a folder. */
export const pictureCount = (mlstr: PictureList): SQL<number> => ofEach(mlstr, sql`count(*)`)

function ofEach<T>(mlstr: PictureList, value: SQL): SQL<T> {
  return sql`(select ${value} from ${recordPictures} where ${ofRecord(records.id, mlstr)})`
}

function ofRecord(record: string | typeof records.id, mlstr: PictureList) {
  return and(eq(recordPictures.record, record), eq(recordPictures.mlstr, mlstr))
}
