/*
 * Answers the calls about documents, which reach their readers in two ways. On the first road an
 * author submits, an approver passes or returns, and the readers get unread marks and are tracked;
 * most of that comes from `flowOf`. On the second, the store, a keeper's document is published as
 * it is filed. Both keep their rows in `documents` and share the form check, the categories and
 * `address`, and the kind in `records` tells them apart. The catalogue counts both, but leads a
 * reader only to what the first road tracks.
 */
import { and, count, eq, inArray, type SQL, sql } from 'drizzle-orm'
import { type DocumentCategory, faultOfDocument, type gwlbx, type gwwjx, type gwx } from '../../wire/messages/documents'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { amongKeys } from '../families/people/staff-keys'
import { pictureCount, pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import { firstStep, Road } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { records, users } from '../office/schema'
import { address, reaches } from './audience'
import { countOf, dayOf, flowOf, picturesOf } from './flow'
import { publish, readingsOf, recall } from './readers'
import { documentCategories, documents } from './schema'

const categories = catalogue(documentCategories, { name: '公文类别', column: Column.documentCategories })

const categoryName = sql<string>`(select mc from ${documentCategories} where ggid = ${documents.lbid})`
/**
 * Looks the documents up by itself, so the query around it needs only `records`. That lets it
 * serve the lists and the readings alike.
 */
const inCategory = (lbid: string) =>
  sql`${records.id} in (select id from ${documents} filed where filed.lbid = ${Number(lbid)})`

/** What a form says of a document, once it is checked. */
function valuesOf(db: Database, form: Record<'hdzt' | 'lbid' | 'fjstr', string>) {
  const { hdzt, lbid } = form
  if (faultOfDocument(form)) refuse()
  // The pictures are checked but not given back, as a road files them apart from the columns. A
  // key that the catalogue lacks, such as '999', ends in 'wlb'.
  return categories.rows(db).some(({ ggid }) => ggid === lbid) ? { hdzt, lbid } : refuse('wlb')
}

/** An approver decides. The author's entry shows no count, so that a return is nobody's turn. */
const road = new Road(
  'document',
  documents,
  { approver: { duty: 'decide', lx: 'xxgwsp' }, published: {}, returned: {} },
  'returned',
)

const { answers, lists, submit, readBy } = flowOf({
  name: '公文',
  road,
  returned: ['returned'],
  returnedTo: () => 'returned',
  content: { hdzt: documents.hdzt, hdnr: sql`''`, nrlx: categoryName, lx: sql`'yg'` },
  // Here nrlx is the key, which the form sends back as the category, while the lists above show
  // the name.
  draft: ({ hdzt, lbid }) => ({ hdzt, hdnr: '', nrlx: lbid }),
  mlstr: 'gwfj',
  unread: 'gwxx',
  approvers: Column.documentApprovers,
})

/** Published documents of a person: those of a category, and how many there are in all. */
function published(condition: (yhm: string) => SQL | undefined) {
  const may = { user: 'yhm' } as const
  const totalOf = (db: Database, yhm: string) => ({ allcount: countOf(db, condition(yhm)) })
  return {
    total: { may, read: ({ yhm }: { yhm: string }, { db }: Call) => [totalOf(db, yhm)] },
    list: {
      may,
      read({ yhm, lbid }: { yhm: string; lbid: string }, { db }: Call) {
        // The total ignores the category: with one rule and one appointment, the list of rules has
        // one row with allcount 2. An empty list carries no total, so `total` answers it
        // separately.
        const total = totalOf(db, yhm)
        return lists.select(db, and(condition(yhm), inCategory(lbid))).map((row) => ({ ...row, ...total }))
      },
    },
  }
}
const written = published((yhm) => lists.filedBy(yhm, ['published']))
const passed = published((yhm) => lists.handledBy(yhm, 'approver', 'passed'))

/**
 * The shared answers are spread first, so that an entry below with the same name replaces them, as
 * yhmcktz does.
 */
export const documentAnswers: Answered<typeof gwx> = {
  ...answers,
  alltzdspcxyhm: lists.own('approver'),
  alltzspthcxyhm: lists.own('returned'),
  alltzfbcxyhm: written.list,
  alltzfbcxyhmcount: written.total,
  alltzfbcxspyhm: passed.list,
  alltzfbcxspyhmcount: passed.total,
  // Customers read no documents.
  yhmcktz: { ...answers.yhmcktz, may: { user: 'yhm' } },
  alltzfbcxbyyhm: { may: { user: 'yhm' }, read: ({ yhm, lbid }, { db }) => readBy(db, yhm, inCategory(lbid)) },

  tztjfbm: firstStep('提交公文', Column.documentAuthors, (form, call) =>
    submit(call, form, 'yg', valuesOf(call.db, { ...form, lbid: form.nrlx })),
  ),
  tzxgyhmbm: firstStep('修改公文查看人', Column.documentAuthors, (form, call) => {
    // This comes first: it refuses a document that is not yet published or is another author's.
    // The marks of the old readers must be recalled before `address` replaces the audience, and
    // `publish` must follow it to reach the new one.
    const { id } = road.held(call, form.xghdbh, 'published')
    recall(call.db, id, 'gwxx')
    address(call.db, id, 'yg', form)
    publish(call.db, id, 'gwxx')
  }),
}

/** The store: a document is published the moment it is filed, and who reads it is not tracked. */
const store = new Road('stored-document', documents, { published: {} }, 'published')

const stored = listsOf(store, {
  gwid: records.id,
  gwmc: documents.hdzt,
  lbid: documents.lbid,
  lbmc: categoryName,
  fbr: records.sqr,
  fbrxm: users.xm,
  fbrq: dayOf(records.filed),
  fjstr: pictureNames('gwfj'),
  fjcount: pictureCount('gwfj'),
})

const storeList = <Fields>(condition: (fields: Fields) => SQL) => ({
  may: { column: [Column.documentKeepers, Column.documentQuery] },
  // A keeper gets no condition of his own, and `and` leaves out what is undefined. Whoever holds
  // only the query column sees what names him, his unit or one above it.
  read(fields: Fields, { db, caller: { yhm } }: Call) {
    const his = holdsColumn(db, yhm, Column.documentKeepers) ? undefined : reaches(yhm)
    return stored.select(db, and(eq(records.kind, store.kind), condition(fields), his))
  },
})

export const storeAnswers: Answered<typeof gwwjx> = {
  allgwfbcx: storeList(({ lbid }) => eq(documents.lbid, lbid)),
  allmcgwfbcx: storeList(({ mc }) => sql`instr(lower(${documents.hdzt}), lower(${mc.trim()})) > 0`),
  gwtj: firstStep('发布公文', Column.documentKeepers, (form, call) => {
    // The form is checked before `store.file` writes the record, whose id `address` then needs.
    // Nothing calls `publish` here, so no reader gets an unread mark.
    const pictures = picturesOf(call.db, 'gwfj', form.fjstr)
    address(call.db, store.file(call, { to: 'published', pictures }, valuesOf(call.db, form)), 'store', form)
  }),
  // Each keeper may delete what the others published.
  fbdelete: firstStep('删除已发布公文', Column.documentKeepers, ({ gwid }, { db }) => {
    // `remove` is called in the name of the author, so that a keeper can delete a colleague's
    // document. One that is not in the store is refused here.
    const { sqr } = store.get(db, gwid) ?? refuse()
    store.remove({ db, caller: { yhm: sqr } }, gwid, 'published')
  }),
}

/**
 * Counts the published documents of both roads; waiting and returned ones are left out. A category
 * without any has no group in the result and gets 0.
 */
function categoryRows(db: Database): DocumentCategory[] {
  const counts = db
    .select({ lbid: documents.lbid, count: count() })
    .from(records)
    .innerJoin(documents, eq(documents.id, records.id))
    .where(and(inArray(records.kind, [road.kind, store.kind]), eq(records.state, 'published')))
    .groupBy(documents.lbid)
    .all()
  return categories
    .rows(db)
    .map((row) => ({ ...row, qxcount: counts.find(({ lbid }) => lbid === row.ggid)?.count ?? 0 }))
}

export const documentCatalogue: Answered<typeof gwlbx> = {
  cx: { may: 'staff', read: (_, { db }) => categoryRows(db) },
  cxbyyhm: {
    may: { user: 'yhm' },
    read({ yhm }, { db }) {
      // Only the first road has readings. An entry without a time is a document that he has not
      // opened yet.
      const readings = readingsOf(db, yhm, road.kind)
      const his = db
        .select()
        .from(documents)
        .where(amongKeys(documents.id, [...readings.keys()]))
        .all()
      const held = new Set(his.map(({ lbid }) => lbid))
      const unread = his.filter(({ id }) => !readings.get(id))
      // Only the sign is compared, so categories with something unread come first however much it
      // is, and the stable sort keeps the catalogue's order otherwise. Unread counts of 0, 1 and 3
      // put the second category first, then the third, then the first.
      return categoryRows(db)
        .filter(({ ggid }) => held.has(ggid))
        .map((row) => ({ ...row, unread: unread.filter(({ lbid }) => lbid === row.ggid).length }))
        .sort((a, b) => Math.sign(b.unread) - Math.sign(a.unread))
    },
  },
  add: categories.add,
  update: categories.update,
  delete: categories.remove,
}
