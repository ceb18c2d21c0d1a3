import { count, type SQL, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { type AudienceKind, type RecipientSelection, staffKey } from '../../wire/messages/audience'
import type { Draft, flow, NoticeRecord, ReaderRow } from '../../wire/messages/flow'
import { chosen, holdersOf } from '../families/people/approvers'
import { amongKeys, keysOf } from '../families/people/staff-keys'
import { attached, findPicture, type NamedPictures, pictureCount, pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import { type KindTable, ownStep, type Road } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { records, users } from '../office/schema'
import { address, staffIn, unitsIn } from './audience'
import { open, publish, readingsOf, type UnreadCode, viewLog } from './readers'
import { unitsOf } from './recipients'

type Folder = 'tzfj' | 'gwfj'
type Content = Pick<NoticeRecord, 'hdzt' | 'hdnr' | 'nrlx' | 'lx'>

interface Kind<Returned extends string, T extends KindTable> {
  /** What a record is called in the operation log */
  name: string
  road: Road<'approver' | 'published' | Returned, T>
  /** The stations to which records come back, and that of each */
  returned: Returned[]
  returnedTo: (record: T['$inferSelect']) => Returned
  /** The columns of its lists, and what its form takes back, beside what both kinds have */
  content: { [K in keyof Content]: SQL<Content[K]> | (SQLiteColumn & { _: { data: Content[K]; notNull: true } }) }
  draft: (record: T['$inferSelect']) => Omit<Content, 'lx'>
  mlstr: Folder
  unread: UnreadCode
  /** The column whose holders approve */
  approvers: number
  /** The columns whose holders may do what the author may, and those whose holders see who has read */
  keepers?: number[]
  onlookers?: number[]
}

interface Submission extends RecipientSelection {
  fjstr: string
  spr: string
  addorxg?: 'add' | 'xg'
  addorxghdbh?: string
}

/** The way of notices and documents alike: from the author past an approver to the readers, or back. */
export function flowOf<Returned extends string, T extends KindTable>(kind: Kind<Returned, T>) {
  const { name, road, returned, returnedTo, mlstr, keepers = [], onlookers = [] } = kind

  const lists = listsOf(road, {
    ...(kind.content as { [K in keyof Content]: SQL<Content[K]> }),
    hdbh: records.id,
    fjstr: pictureNames(mlstr),
    wjcount: pictureCount(mlstr),
    fqr: records.sqr,
    fqrxm: users.xm,
    fqrq: dayOf(records.filed),
    fbrqxs: sql<string>`iif(${records.state} = 'published', ${dayOf(records.moved)}, '')`,
  })

  const approversFor = ({ db, caller }: Call) => holdersOf(db, kind.approvers).filter(({ yhm }) => yhm !== caller.yhm)

  /** What is told of one record: to its author and its approver, and to the holders of some columns. */
  function about<Row>(read: (db: Database, hdbh: string) => Row[], columns = keepers) {
    return {
      may: ({ hdbh }: { hdbh: string }, call: Call) =>
        !road.get(call.db, hdbh) || road.involves(call, hdbh) || holdsColumn(call.db, call.caller.yhm, columns),
      read: ({ hdbh }: { hdbh: string }, { db }: Call) => (road.get(db, hdbh) ? read(db, hdbh) : []),
    }
  }
  const unitsShown = (condition: SQL) => about((db, hdbh) => unitsIn(db, hdbh, condition))
  const unitsChosen = (condition: SQL) =>
    about((db, hdbh) => unitsIn(db, hdbh, condition).map(({ bmid, bmmc }) => ({ yhmbm: bmid, mc: bmmc })))

  const recordOf = ({ db }: Call, hdbh: string) => road.get(db, hdbh) ?? refuse()
  const asAuthor = (call: Call, hdbh: string) =>
    holdsColumn(call.db, call.caller.yhm, keepers) ? { db: call.db, caller: { yhm: recordOf(call, hdbh).sqr } } : call

  const answers = {
    sprcx: { may: { user: 'yhm' }, read: (_, call) => approversFor(call) },
    chehui: ownStep(`撤回${name}`, ({ hdbh }, call) => {
      const to = returnedTo(recordOf(call, hdbh))
      road.withdraw(asAuthor(call, hdbh), hdbh, { from: 'approver', to, read: 'ykan' })
    }),
    fbdelete: ownStep(`删除${name}`, ({ hdbh }, call) => road.remove(asAuthor(call, hdbh), hdbh, returned)),

    alltzdfbcxyhmdsp: lists.waiting('approver'),
    tzsptg: ownStep(`通过${name}`, ({ hdbh }, call) => {
      road.pass(call, hdbh, { from: 'approver', to: 'published' })
      publish(call.db, hdbh, kind.unread)
    }),
    tzspth: ownStep(`退回${name}`, ({ hdbh, yj }, call) =>
      road.sendBack(call, hdbh, { from: 'approver', to: returnedTo(recordOf(call, hdbh)) }, yj),
    ),

    // An opening is no line for the operation log: the view log has it.
    yhmcktz: {
      may: { anyUser: 'yhm' },
      read: ({ hdbh, yhm }, call) => open(call.db, recordOf(call, hdbh).id, yhm, kind.unread),
    },
    ckqkcx: about(viewLog, [...keepers, ...onlookers]),

    thzhuanfbcx: about((db, id): Draft[] => {
      const pictures = attached(db, id, mlstr)
      const spr = road.lastHolder(db, { id }, 'approver')!
      return [{ ...kind.draft(road.get(db, id)!), fjstr: pictures.join(), wjcount: pictures.length, spr }]
    }),
    thzhuanfbcxjt: unitsShown(unitsOf.group),
    thzhuanfbcxgs: unitsChosen(unitsOf.companies),
    thzhuanfbcxgsckyh: unitsShown(unitsOf.companies),
    thzhuanfbcxfgsgsbm: unitsChosen(unitsOf.companyUnits),
    thzhuanfbcxfgsgsbmckyh: unitsShown(unitsOf.companyUnits),
    thzhuanfbcxfgsbm: unitsChosen(unitsOf.branchDepartments),
    thzhuanfbcxfgsbmckyh: unitsShown(unitsOf.branchDepartments),
    thzhuanfbcxyg: about((db, hdbh) =>
      staffIn(db, hdbh).map(({ ssbm, yhm, xm, bmmc }) => ({ bmidyhm: staffKey(ssbm, yhm), mc: `${xm}--${bmmc}` })),
    ),
    thzhuanfbcxygckyh: about((db, hdbh) => staffIn(db, hdbh).map(({ yhm, xm, bmmc }) => ({ yhm, xm, bmmc }))),
  } satisfies Answered<typeof flow>

  /** Files a record. One that replaces a returned one gets a new key, so that no row of the old one can pass it. */
  function submit(call: Call, form: Submission, audience: AudienceKind, values: Omit<T['$inferInsert'], 'id'>) {
    const { db, caller } = call
    if (form.addorxg === 'xg') {
      const old = road.get(db, form.addorxghdbh ?? '')
      if (!old || old.sqr !== caller.yhm || old.state !== returnedTo(values)) refuse('xgcw')
      road.remove(call, old.id, returned)
    }
    const next = chosen(approversFor(call), form.spr, 'wspr')
    const id = road.file(call, { to: 'approver', next, pictures: picturesOf(db, mlstr, form.fjstr) }, values)
    address(db, id, audience, form)
  }

  /** The list of a reader, under a condition on `records` and `readers`. */
  function readBy(db: Database, yhm: string, condition?: SQL): ReaderRow[] {
    const readings = readingsOf(db, yhm, road.kind, condition)
    const rows = lists.select(db, amongKeys(records.id, [...readings.keys()]), lastPublishedFirst)
    return rows.map((row) => ({ ...row, ckrq: readings.get(row.id)! }))
  }

  return { answers, lists, about, submit, readBy }
}

const lastPublishedFirst = [sql`${records.moved} desc`, sql`${records.id} desc`]

/** Column: the day of a time, as in "2026年03月09日" */
export const dayOf = (time: SQLiteColumn) => sql<string>`strftime('%Y年%m月%d日', ${time})`

/** How many records there are under a condition on `records`. */
export const countOf = (db: Database, condition?: SQL) =>
  db.select({ count: count() }).from(records).where(condition).get()!.count

/** The pictures that a form names. In these folders they are known by their names alone. */
export function picturesOf(db: Database, mlstr: Folder, fjstr: string): NamedPictures {
  const subFolder = ''
  if (!keysOf(fjstr).every((fj) => findPicture(db, mlstr, subFolder, fj))) refuse('wfj')
  return { mlstr, subFolder, fjstr }
}
