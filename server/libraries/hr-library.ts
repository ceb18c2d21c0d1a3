/*
 * Answers the operations of the staff library, which has one level of folders with files in them.
 * The catalogue keeps the folders, `library` the files and their directories, and one set of
 * grants decides who reads. A grant covers a whole folder, so no check for single files is passed
 * on.
 */
import { eq } from 'drizzle-orm'
import type { hrLibrary } from '../../wire/libraries/libraries'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { granting } from '../families/people/granting'
import { grants } from '../families/people/grants'
import type { Answered } from '../office/operations'
import { library } from './library'
import { hrFiles, hrFolderGrants, hrFolders, hrOpenings } from './schema'

const granted = grants(hrFolderGrants, hrFolders.ggid)

const files = library({
  endpoint: 'rs/wjglx',
  files: hrFiles,
  openings: hrOpenings,
  keepers: Column.libraryKeepers,
  // An unknown key gives undefined, on which `library` lists nothing.
  titleOf: (db, ggid) => db.select().from(hrFolders).where(eq(hrFolders.ggid, ggid)).get()?.mc,
  readsFolder: ({ db, caller }, ggid) => granted.holds(db, caller.yhm, ggid),
})

const folders = catalogue(hrFolders, {
  name: '人事文件夹',
  column: Column.libraryKeepers,
  after: (ggid, _, call) => files.nameDirectory(call, ggid),
})

const rights = granting(granted, Column.libraryGranters, '设置文件权限')

export const serveHrFiles = files.serve

export const hrLibraryAnswers: Answered<typeof hrLibrary> = {
  cx: { may: { column: Column.libraryKeepers }, read: (_, { db }) => folders.rows(db) },
  add: folders.add,
  update: folders.update,
  delete: {
    ...folders.remove,
    // The catalogue's deletion runs inside `removeFolder`, so a folder that still holds files is
    // refused before its row is touched.
    write: (form, call) => files.removeFolder(call, form.id, () => folders.remove.write(form, call)),
  },
  ...files.answers,

  getallwjmc: rights.list((_, { db }) => folders.rows(db)),
  getqxyhbyggid: rights.holders,
  allygcxuniorderxm: rights.candidates,
  setwjyhmqx: rights.save,

  cxbyyhm: {
    may: { user: 'yhm' },
    // `yhm` has to be the caller's own, so this lists his folders and nobody else's.
    read: ({ yhm }, { db }) => folders.rows(db, granted.heldBy(yhm, hrFolders.ggid)),
  },
}
