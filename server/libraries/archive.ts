/*
 * Answers the operations of the product archive, which has three levels: a folder for a product,
 * folders within it, and the files in those. The first level is keyed by the product's own number,
 * the second is a catalogue, and the third is a `library` that matches rows with what lies on the
 * disk. Each level has its own grants, and a reader's request is checked from the folder he asks
 * for up to its product. Changes to a folder of the second level first prove that the form names
 * the right product, then go on to the catalogue and the directory.
 */
import { and, asc, eq, notInArray, type SQL } from 'drizzle-orm'
import type { archive } from '../../wire/libraries/libraries'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { deleteForGood } from '../families/catalogues/keys'
import { granting } from '../families/people/granting'
import { grants } from '../families/people/grants'
import { productRefs } from '../families/products/products'
import { products } from '../families/products/schema'
import { isContractOpenTo } from '../families/products/sight'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { library } from './library'
import {
  archiveFileGrants,
  archiveFiles,
  archiveFolderGrants,
  archiveFolders,
  archiveOpenings,
  productFolderGrants,
  productFolders,
} from './schema'

/**
 * No level implies the next: whoever holds a product's folder sees none of the folders in it until
 * they are granted too.
 */
const grantedProducts = grants(productFolderGrants, productFolders.ggid)
const grantedFolders = grants(archiveFolderGrants, archiveFolders.ggid)
const grantedFiles = grants(archiveFileGrants, archiveFiles.wjid)

/** The products' folders in their order, each under the name that its product has now. */
const productRows = (db: Database, condition?: SQL) =>
  db
    .select({ ggid: productFolders.ggid, mc: products.jbxx_cpmc, sx: productFolders.sx })
    .from(productFolders)
    .innerJoin(products, eq(products.cpid, productFolders.ggid))
    .where(condition)
    .orderBy(asc(productFolders.sx), asc(productFolders.ggid))
    .all()

/**
 * Asks through the join, so a folder counts only while its product has a record.
 */
const hasFolder = (db: Database, cpid: string) => productRows(db, eq(productFolders.ggid, cpid)).length > 0

/**
 * Gives the directory its title and the checks their product. An unknown key yields undefined,
 * which the callers turn into no title or a refusal.
 */
const folderOf = (db: Database, ggid: string) =>
  db
    .select({ mc: archiveFolders.mc, cpid: products.cpid, product: products.jbxx_cpmc })
    .from(archiveFolders)
    .innerJoin(products, eq(products.cpid, archiveFolders.ssggid))
    .where(eq(archiveFolders.ggid, ggid))
    .get()

// Two ways lead to a product's folders: the grant of the product's own folder, after which each file must be
// granted too, and the product's record, from which a folder is read whole. On both the folder must be granted.
type Way = (call: Call, cpid: string) => boolean
const byGrant: Way = ({ db, caller }, cpid) => grantedProducts.holds(db, caller.yhm, cpid)
const byRecord: Way = ({ db, caller }, cpid) => isContractOpenTo(db, caller.yhm, cpid)

/**
 * The folder's own grant is asked first, so the product is looked up only for a folder that is
 * held. The `!` relies on such a folder still having its row and its product.
 */
function reaches(way: Way, call: Call, ggid: string): boolean {
  return grantedFolders.holds(call.db, call.caller.yhm, ggid) && way(call, folderOf(call.db, ggid)!.cpid)
}

const files = library({
  endpoint: 'wd/wjglx',
  files: archiveFiles,
  openings: archiveOpenings,
  keepers: Column.archiveKeepers,
  // Folder 合同 of product 甲 is called 甲-合同. Without a title, `library` makes no directory and lists
  // no file.
  titleOf(db, ggid) {
    const folder = folderOf(db, ggid)
    return folder && `${folder.product}-${folder.mc}`
  },
  readsFolder: (call, ggid) => reaches(byRecord, call, ggid),
  // Asked only when `readsFolder` has said no. It opens single files but not the list `wjfjcx`;
  // whoever reads by these grants gets his list from `cxbyyhm3jsq`.
  readsFile: (call, { wjid, ssggid }) =>
    grantedFiles.holds(call.db, call.caller.yhm, wjid) && reaches(byGrant, call, ssggid),
})

const folders = catalogue(archiveFolders, {
  name: '档案文件夹',
  column: Column.archiveKeepers,
  // A folder can't be made for a product that has none of its own yet; the reply is then "sb".
  more: ({ ssggid }: { ssggid: string }, { db }) => (hasFolder(db, ssggid) ? { ssggid } : refuse()),
  after: (ggid, _, call) => files.nameDirectory(call, ggid),
})

/**
 * `and` drops a condition that is undefined, so without one all the product's folders come.
 */
const foldersOf = (db: Database, cpid: string, condition?: SQL) =>
  folders.rows(db, and(eq(archiveFolders.ssggid, cpid), condition))

/**
 * A closed way gives an empty list, not a refusal. What is held is asked for the caller himself,
 * whatever the form says.
 */
const heldFolders = (way: Way, call: Call, cpid: string) =>
  way(call, cpid) ? foldersOf(call.db, cpid, grantedFolders.heldBy(call.caller.yhm, archiveFolders.ggid)) : []

/** The form must name the product in which its folder lies: a change that moved it would change who reads it. */
function inPlace<Form extends { id: string; ssggid: string }>(form: Form, { db }: Call): Form {
  // A key without a folder gives undefined, which equals no product, so it is refused as well. The
  // form is handed back so that the check can stand where the form is passed on.
  return folderOf(db, form.id)?.cpid === form.ssggid ? form : refuse()
}

/**
 * Granting hangs on another column than keeping: who may fill the archive may not thereby say who
 * reads it.
 */
const productRights = granting(grantedProducts, Column.archiveGranters, '设置产品档案权限')
const folderRights = granting(grantedFolders, Column.archiveGranters, '设置档案文件夹权限')
const fileRights = granting(grantedFiles, Column.archiveGranters, '设置档案文件权限')

const keeper = { column: Column.archiveKeepers }
/**
 * The form's `yhm` has to be the caller's own, so the reads below may use either.
 */
const reader = { user: 'yhm' } as const

export const serveArchiveFiles = files.serve

export const archiveAnswers: Answered<typeof archive> = {
  cx: { may: keeper, read: (_, { db }) => productRows(db) },
  bfmccx: {
    may: keeper,
    // Leaves out the products that have a folder. `add` looks products up by the same
    // `productRefs`, so what is offered here is what it accepts.
    read: (_, { db }) =>
      productRefs(db, notInArray(products.cpid, db.select({ ggid: productFolders.ggid }).from(productFolders))),
  },
  add: {
    may: keeper,
    log: '添加产品档案',
    // An unknown product is refused before a second folder is answered with "cm". The product's
    // number becomes the key, so product 101 gives "cg101".
    write({ id, sx }, { db }) {
      if (!productRefs(db, eq(products.cpid, id)).length) refuse()
      if (hasFolder(db, id)) refuse('cm')
      db.insert(productFolders)
        .values({ ggid: id, sx: Number(sx) })
        .run()
      return `cg${id}`
    },
  },
  update: {
    may: keeper,
    log: '修改产品档案',
    // Only the order can change here. When no row has the key, `changes` is 0 and the call is
    // refused.
    write: ({ id, sx }, { db }) =>
      db
        .update(productFolders)
        .set({ sx: Number(sx) })
        .where(eq(productFolders.ggid, id))
        .run().changes
        ? 'cg'
        : refuse(),
  },
  delete: {
    may: keeper,
    log: '删除产品档案',
    write({ id }, { db }) {
      deleteForGood(db, productFolders.ggid, id)
      return 'cg'
    },
  },

  cx2j: { may: keeper, read: ({ ssggid }, { db }) => foldersOf(db, ssggid) },
  add2j: folders.add,
  update2j: { ...folders.update, write: (form, call) => folders.update.write(inPlace(form, call), call) },
  delete2j: {
    ...folders.remove,
    // The place is checked before anything is touched. `removeFolder` then refuses while files lie
    // there, clears their rows, and lets the catalogue delete the folder before the directory
    // goes.
    write: (form, call) => files.removeFolder(call, inPlace(form, call).id, () => folders.remove.write(form, call)),
  },

  ...files.answers,
  updatewjsx: {
    may: keeper,
    log: '修改档案文件顺序',
    // Both keys must fit, so a file can't be moved in the order through another folder. New files
    // have 0: one that is set to 5 stands behind them.
    write({ id, ssggid, sx }, { db }) {
      const file = and(eq(archiveFiles.wjid, id), eq(archiveFiles.ssggid, ssggid))
      return db
        .update(archiveFiles)
        .set({ sx: Number(sx) })
        .where(file)
        .run().changes
        ? 'cg'
        : refuse()
    },
  },

  allygcxuniorderxm: productRights.candidates,
  getallwjmc: productRights.list((_, { db }) => productRows(db)),
  getqxyhbyggid: productRights.holders,
  setwjyhmqx: productRights.save,
  getallwjmc2j: folderRights.list(({ ssggid }, { db }) => foldersOf(db, ssggid)),
  getqxyhbyggid2j: folderRights.holders,
  setwjyhmqx2j: folderRights.save,
  getallwjmc3j: fileRights.list(({ ssggid }, call) =>
    files.filesIn(call, ssggid).map(({ wjid, wjmc }) => ({ ggid: wjid, mc: wjmc })),
  ),
  getqxyhbyggid3j: fileRights.holders,
  setwjyhmqx3j: fileRights.save,

  cxbyyhmsq: {
    may: reader,
    read: ({ yhm }, { db }) => productRows(db, grantedProducts.heldBy(yhm, productFolders.ggid)),
  },
  cxbyyhm2jsq: { may: reader, read: ({ ssggid }, call) => heldFolders(byGrant, call, ssggid) },
  cxbyyhm3jsq: {
    may: reader,
    // The directory decides which files exist, so the grants are applied to its list afterwards.
    // Of a.txt and b.txt, one who holds only the first gets a.txt; without the folder or the
    // product he gets nothing.
    read({ yhm, ssggid }, call) {
      if (!reaches(byGrant, call, ssggid)) return []
      const his = new Set(grantedFiles.keysOf(call.db, yhm))
      return files.filesIn(call, ssggid).filter(({ wjid }) => his.has(wjid))
    },
  },
  cxbyyhm2j: { may: reader, read: ({ ssggid }, call) => heldFolders(byRecord, call, ssggid) },
}
