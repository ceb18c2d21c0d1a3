/*
 * Turns each kind of plan into its set of server operations, from first filing to grading. A form
 * passes through contentsOf, which yields the row's values and the way to the next stage; the road
 * then moves the record. Columns that the road is not given, such as summary and grade, are
 * written by a separate update right after the move. The unique index on plans decides whether a
 * period is already taken.
 */
import { eq } from 'drizzle-orm'
import type { Received } from '../../wire/operation'
import { isOfUnit, type Level, type PlanKind, subFolderOf } from '../../wire/plans/kinds'
import { firstMonthOf } from '../../wire/plans/periods'
import {
  type AuthorsOperations,
  faultOfPlan,
  forEveryKind,
  type LaterOperations,
  type LevelOperations,
  type PlanEndpoints,
} from '../../wire/plans/plans'
import { chosen } from '../families/people/approvers'
import { groupUnit } from '../families/people/units'
import { attach, gather } from '../families/pictures/pictures'
import { step } from '../families/road/road'
import { titleOf } from '../office/counts'
import type { Answered, Call } from '../office/operations'
import { isPresent } from '../office/people'
import { refuse, unlessTaken } from '../office/refusals'
import { today } from '../office/time'
import { planLists } from './lists'
import { approversFor, companiesOf, departmentsOf } from './offers'
import { approved, roadOf, summaryPictures } from './road'
import { plans } from './schema'

type PlanForm = Received<AuthorsOperations['tj']>

/** What a form makes of a plan, and where that goes. */
function contentsOf(kind: PlanKind, form: PlanForm, { db, caller: { yhm } }: Call) {
  const { riqi, zc, nrlx, wznr, fjstr } = form
  if (faultOfPlan(form)) refuse()
  // 'wbm' is the refusal when approversFor has no list for the unit in the form; 'wspr' goes to
  // chosen for the pick from that list. At level bm, bmsprcx answers the first case with an empty
  // list instead.
  const next = chosen(approversFor[kind.level](db, yhm, form.bmid!) ?? refuse('wbm'), form.spr, 'wspr')
  const bmid = isOfUnit(kind) ? form.bmid! : groupUnit.bmid
  const pictures = { mlstr: 'jhfj' as const, subFolder: subFolderOf(kind, { yhm, riqi }), fjstr }
  // He may have chosen another period since he stored them.
  gather(db, yhm, pictures, form.jhbh)
  // The two riqi differ: the way carries the month that firstMonthOf derives, while the row keeps
  // the form's own period, which the unique index compares.
  return {
    way: { to: 'pending' as const, next, riqi: firstMonthOf(kind, form), pictures },
    values: { word: kind.word, riqi, zc, yhm, bmid, nrlx, nr: wznr, tjrq: today() },
  }
}

function answersOf(kind: PlanKind) {
  const road = roadOf(kind)
  const lists = planLists(kind, road)
  const name = titleOf(kind.writing.lx!)
  /** Everybody writes his own plans; those of the other levels take the column. */
  const writers = kind.writing.lmid ? { column: kind.writing.lmid } : ('staff' as const)

  const authors: Answered<AuthorsOperations> = {
    dshcx: lists.own('pending'),
    shtgcx: lists.own(...approved),
    shthcx: lists.own('returned'),
    dtjcx: lists.own('draft'),
    tj: {
      ...step(`提交${name}`, (form: PlanForm, call) => {
        // A new plan has no id yet, so '0' replaces whatever jhbh the form carries before gather
        // gets it.
        const { way, values } = contentsOf(kind, { ...form, jhbh: '0' }, call)
        unlessTaken(() => road.file(call, way, values), 'cz')
      }),
      may: writers,
    },
    xg: {
      ...step(`修改${name}`, (form: PlanForm, call) => {
        const { way, values } = contentsOf(kind, form, call)
        // The way holds no `from` of its own, so 'draft' stands. A pending plan gets there through
        // ch and a returned one through zrdtj before it can be edited. The edit may choose a
        // period that already has a plan, hence 'cz' here too.
        unlessTaken(() => road.send(call, form.jhbh, { from: 'draft', ...way }, values), 'cz')
      }),
      may: writers,
    },
    ch: step(`撤回${name}`, ({ jhbh }, call) =>
      road.withdraw(call, jhbh, { from: 'pending', to: 'draft', read: 'yk' }),
    ),
    zrdtj: step(`${name}转入待提交`, ({ jhbh }, call) => road.pass(call, jhbh, { from: 'returned', to: 'draft' })),
    delete: step(`删除${name}`, ({ jhbh }, call) => road.remove(call, jhbh, 'draft')),
  }

  /** The summary goes to who passed the plan. */
  function sumUp(call: Call, id: string, summary: { zjlx: '1' | '2'; zjnr?: string }) {
    const { db } = call
    const next = road.lastHolder(db, { id }, 'pending') ?? refuse()
    // The one who decided at 'pending' also grades. If he is gone by now, the plan goes to
    // 'ungraded', where nobody has to decide; if he leaves later, the `left` rule of 'summarised'
    // names the same stage.
    const plan = road.pass(call, id, { from: 'passed', to: isPresent(db, next) ? 'summarised' : 'ungraded', next })
    db.update(plans)
      .set({ ...summary, zjrq: today() })
      .where(eq(plans.id, id))
      .run()
    return plan
  }

  const later: Answered<LaterOperations> = {
    zjtj: step(`总结${name}`, ({ jhbh, zjnr }, call) => sumUp(call, jhbh, { zjlx: '1', zjnr: zjnr || refuse() })),
    zjtjtu: step(`总结${name}`, ({ jhbh, fjstr }, call) => {
      const subFolder = subFolderOf(kind, sumUp(call, jhbh, { zjlx: '2' }))
      attach(call.db, jhbh, { mlstr: 'jhfj', subFolder, fjstr: fjstr || refuse(), list: summaryPictures })
    }),

    sprwspcx: lists.waiting('pending'),
    sprsptgcx: lists.handled('pending'),
    sprwpjcx: lists.waiting('summarised'),
    sprspytgcx: lists.handled('summarised'),
    sptg: step(`通过${name}`, ({ jhbh, round }, call) =>
      road.pass(call, jhbh, { from: 'pending', to: 'passed', round }),
    ),
    spth: step(`退回${name}`, ({ jhbh, yj }, call) =>
      road.sendBack(call, jhbh, { from: 'pending', to: 'returned' }, yj),
    ),
    pjtj: step(`评价${name}`, ({ jhbh, pjnr }, call) => {
      // The move comes first, so a plan that is not at 'summarised' fails before a grade is
      // written.
      road.pass(call, jhbh, { from: 'summarised', to: 'graded' })
      call.db.update(plans).set({ pjnr }).where(eq(plans.id, jhbh)).run()
    }),
  }

  const may = { user: 'yhm' } as const
  // At bm the author first gets his departments through jhbmcx and then asks for approvers by
  // bmid; at gr and jt his yhm alone is enough.
  const levels: { [L in Level]: Answered<LevelOperations[L]> } = {
    gr: { bmsprcx: { may, read: ({ yhm }, { db }) => approversFor.gr(db, yhm) }, allsptgcx: lists.byAuthor },
    bm: {
      jhbmcx: { may, read: ({ yhm }, { db }) => departmentsOf(db, yhm) },
      bmsprcx: { may, read: ({ yhm, bmid }, { db }) => approversFor.bm(db, yhm, bmid) ?? [] },
      allsptgbmcx: lists.byUnit,
    },
    gs: { bmsprcx: { may, read: ({ yhm }, { db }) => companiesOf(db, yhm) }, allsptgcx: lists.byAuthor },
    jt: { bmsprcx: { may, read: ({ yhm }, { db }) => approversFor.jt(db, yhm) }, allsptgcx: lists.byAuthor },
  }

  return { authors, later, levels }
}

export const planAnswers = forEveryKind<{ [E in keyof PlanEndpoints]: Answered<PlanEndpoints[E]> }>(answersOf)
