/*
 * Answers the operations on notices, from submission through approval to reading. The desk in `lx`
 * steers most of it: it decides who may submit, the station to which a notice returns and the
 * author's list in which it appears. `flowOf` takes the road and the columns and supplies the
 * shared lists, submission and reading; the answers here add the lists by desk, the checks on a
 * form, the audience shown for editing and the saved sets.
 */
import { and, eq, or, sql } from 'drizzle-orm'
import { faultOfNotice, type SavedSet, savedSets, type tzx } from '../../wire/messages/notices'
import * as Column from '../../wire/office/columns'
import { lineBreak, type Received } from '../../wire/operation'
import { keysOf } from '../families/people/staff-keys'
import { within } from '../families/road/lists'
import { firstStep, Road, step } from '../families/road/road'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { records } from '../office/schema'
import { chosenStaff, customersIn, levelsIn, staffPairs } from './audience'
import { countOf, flowOf } from './flow'
import { rowsOf } from './many-rows'
import { notices, readers, savedRecipients } from './schema'

/** The three desks at which notices are written: the column of each, and the station to which its notices return. */
const desks = {
  yg: { column: Column.staffNoticeAuthors, returned: 'returnedYg' },
  kh: { column: Column.customerNoticeAuthors, returned: 'returnedKh' },
  khyg: { column: Column.noticeKeepers, returned: 'returned' },
} as const

type Desk = keyof typeof desks
const returned = Object.values(desks).map((desk) => desk.returned)
/**
 * A notice with `lx` "kh" returns to `returnedKh`, for instance. The road and the flow both use
 * this, so they agree on the station.
 */
const returnedTo = ({ lx }: { lx: Desk }) => desks[lx].returned

const road = new Road(
  'notice',
  notices,
  {
    approver: { duty: 'decide', lx: 'xxtzsp' },
    published: {},
    returnedYg: { duty: 'see', lx: 'xxtzspth', says: '已退回' },
    returnedKh: { duty: 'see', lx: 'xxtzspthkh', says: '已退回' },
    // The entry of the keepers' desk shows no count.
    returned: {},
  },
  returnedTo,
)

const { answers, lists, about, submit, readBy } = flowOf({
  name: '通知',
  road,
  returned,
  returnedTo,
  content: { hdzt: notices.hdzt, hdnr: notices.hdnr, nrlx: notices.nrlx, lx: notices.lx },
  draft: ({ hdzt, hdnr, nrlx }) => ({ hdzt, hdnr, nrlx }),
  mlstr: 'tzfj',
  unread: 'tzxx',
  approvers: Column.noticeApprovers,
  keepers: [Column.noticeKeepers],
  onlookers: [Column.noticeQuery],
})

type Own = { yhm: string; lx: Desk; riqi?: string }

/**
 * Looks the desk up by the record's id, so the condition also works in a query on `records` that
 * does not join the notices. The alias keeps this lookup apart from any use of the table outside
 * it.
 */
const writtenAt = (lx: Desk) => sql`(select lx from ${notices} own where own.id = ${records.id}) = ${lx}`
/**
 * Takes the stations first and the reader later, so one condition serves pending, returned and
 * published lists.
 */
const own =
  (...at: (keyof typeof road.stations)[]) =>
  ({ yhm, lx }: Own) =>
    and(lists.filedBy(yhm, at), writtenAt(lx))
const passedBy = ({ yhm }: { yhm: string }) => lists.handledBy(yhm, 'approver', 'passed')

/** A person's list of a month, whose rows also say how long it is in all months together. */
function counted<Reader extends { yhm: string; riqi?: string }>(
  condition: (reader: Reader) => ReturnType<typeof and>,
  field: (reader: Reader) => string,
) {
  const { may, read } = lists.his(condition)
  return {
    may,
    read(reader: Reader, call: Call) {
      // The condition itself holds no month, so this counts all of them. The total travels in the
      // rows, so a month without rows brings none.
      const total = { [field(reader)]: countOf(call.db, condition(reader)) }
      return read(reader, call).map((row) => ({ ...row, ...total }))
    },
  }
}

function submitNotice(form: Omit<Received<typeof tzx.tztj>, 'lx'> & { lx: Desk }, call: Call) {
  const { hdzt, hdnr, nrlx, lx } = form
  // Line breaks arrive as a marker that the check would take for text. Turned into real breaks, a
  // body of nothing else counts as empty and is refused; the stored text keeps the marker.
  if (faultOfNotice({ ...form, hdnr: hdnr.replaceAll(lineBreak, '\n') })) refuse()
  submit(call, form, lx, { hdzt, hdnr, nrlx, lx })
}

const savedSet = (yhm: string, lx: SavedSet) => and(eq(savedRecipients.author, yhm), eq(savedRecipients.lx, lx))

export const noticeAnswers: Answered<typeof tzx> = {
  ...answers,
  alltzdspcxyhm: lists.his(own('approver')),
  alltzspthcxyhm: lists.his(own(...returned)),
  alltzfbcxyhm: counted(own('published'), ({ lx }) => `allcount${lx}`),
  alltzfbcxspyhm: counted(passedBy, () => 'allcountkhyg'),
  alltzdspcx: lists.query(Column.noticeKeepers, 'approver'),
  alltzspthcx: lists.query(Column.noticeKeepers, returned),
  alltzfbcx: lists.query([Column.noticeKeepers, Column.noticeQuery], 'published'),

  alltzfbcxbyyhmwck: { may: { anyUser: 'yhm' }, read: ({ yhm }, { db }) => readBy(db, yhm, eq(readers.ckrq, '')) },
  alltzfbcxbyyhm: {
    may: { anyUser: 'yhm' },
    // A notice passed in January and read in March is found in both months. An unopened one has an
    // empty `ckrq` and so goes by its publication alone.
    read: ({ yhm, riqi }, { db }) => readBy(db, yhm, or(within(records.moved, riqi), within(readers.ckrq, riqi))),
  },

  tztjfbm: {
    ...step('提交通知', (form: Received<typeof tzx.tztjfbm>, call) => {
      // The ticked sets become part of the audience: what is done with a set later changes no notice.
      const members = savedSets.map((set) => form[`mrxz${set}`] === 'true' && form[`mrxz${set}str`])
      // A set counts only if its flag is the text "true"; an unticked one gives false and is
      // filtered out with empty strings, so no stray commas remain. With "a" in the form and only
      // set 2 ticked, holding "b", the audience is "a,b".
      submitNotice({ ...form, xzyhstr: [form.xzyhstr, ...members].filter(Boolean).join() }, call)
    }),
    // The right depends on the form: "khyg" needs the keepers' column, "yg" that of the staff
    // notice authors.
    may: ({ lx }, { db, caller }) => holdsColumn(db, caller.yhm, desks[lx].column),
  },
  tztj: firstStep('提交客户通知', desks.kh.column, submitNotice),

  thzhuanfbcxbm: about((db, hdbh) => levelsIn(db, hdbh).map(({ jblb, jbmc }) => ({ yhmbm: jblb, mc: jbmc }))),
  thzhuanfbcxbmckyh: about((db, hdbh) => levelsIn(db, hdbh).map(({ jblb, jbmc }) => ({ ggid: jblb, mc: jbmc }))),
  thzhuanfbcxygkh: about((db, hdbh) =>
    customersIn(db, hdbh).map(({ yhm, xm, jbmc }) => ({ yhmbm: yhm, mc: jbmc ? `${xm}--${jbmc}` : xm })),
  ),
  thzhuanfbcxygkhckyh: about(customersIn),

  gettzyhmmr: {
    may: { user: 'yhm' },
    read: ({ yhm, lx }, { db }) => chosenStaff(db, savedRecipients, savedSet(yhm, lx)),
  },
  tztjygmr: {
    // Holding the column is not enough: nobody may overwrite the set of another author.
    may: ({ yhm }, { db, caller }) => yhm === caller.yhm && holdsColumn(db, yhm, desks.yg.column),
    log: '保存默认查看人',
    write({ yhm, lx, xzyhstr }, { db }) {
      // Saving replaces the whole set, so the old rows go first and an empty `xzyhstr` leaves the
      // set empty.
      db.delete(savedRecipients).where(savedSet(yhm, lx)).run()
      // Inserts all pairs in one statement. The positions matter: each pair must hold the person
      // first and the unit second, to match the columns. A row that would break a unique key is
      // skipped instead of failing the save.
      db.run(sql`insert or ignore into ${savedRecipients} (author, lx, yhm, bmid)
        select ${Number(yhm)}, ${lx}, value ->> 0, value ->> 1 from ${rowsOf(staffPairs(db, keysOf(xzyhstr)))}`)
      return 'cg'
    },
  },
}
