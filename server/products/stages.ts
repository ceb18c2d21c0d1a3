import { and, desc, eq, inArray, ne, sql } from 'drizzle-orm'
import type { Received } from '../../wire/operation'
import { contractFolder, eachOf, type ProductKey } from '../../wire/products/fields'
import type { accountStage, contractStage, elementStage, stageOperations } from '../../wire/products/stages'
import { deleteForGood, freshKey } from '../families/catalogues/keys'
import { chosen, holdersOf } from '../families/people/approvers'
import { withSecrets } from '../families/products/products'
import { productRuns, products } from '../families/products/schema'
import { firstStep, ownStep, step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { records } from '../office/schema'
import { timestamp } from '../office/time'
import { remindOfSettlements } from './boards'
import { opened, type Runs, runs } from './runs'

type Values = Partial<Record<ProductKey, string>>

/** What the three stages answer alike. */
function answersOf(of: Runs): Answered<typeof stageOperations> {
  const { stage, road, lists } = of
  const what = `${stage.name}要素`
  const reviewers = ({ db }: Call) => holdersOf(db, stage.reviewers)

  return {
    yhmwspcx: opened(lists.own('first', 'final')),
    yhmspthcx: opened(of.inHand('returned', 'withdrawn')),
    yhmsptgcxwrqall: opened(of.inHand('passed')),
    bmsprcx: { may: { user: 'yhm' }, read: (_, call) => approvers(of, call) },
    sqcheh: ownStep(`撤回${what}`, ({ id }, call) =>
      road.withdraw(call, id, { from: 'first', to: 'withdrawn', read: 'yk', beyond: ['final', 'objected', 'passed'] }),
    ),
    deletesj: ownStep(`删除${what}`, ({ cpid }, call) => remove(of, call, cpid)),

    spr1wspcx: opened(lists.waiting('first')),
    spr1sptgcx: opened(lists.handled('first', 'passed', 'final')),
    spr1zstgcx: opened(of.passedBy('first')),
    spr2spthcx: opened(lists.waiting('objected')),
    spr2cx: { may: 'staff', read: (_, call) => reviewers(call) },
    sp1tg: step(`通过${what}并转终审`, ({ id, spr, round }, call) => {
      // Writer, first approver and final reviewer are three people.
      const { sqr } = road.held(call, id, 'first')
      const others = reviewers(call).filter(({ yhm }) => yhm !== sqr && yhm !== call.caller.yhm)
      road.pass(call, id, { from: 'first', to: 'final', next: chosen(others, spr, 'wspr'), round })
    }),
    sp1th: step(`退回${what}`, ({ id, yj }, call) =>
      road.sendBack(call, id, { from: ['first', 'objected'], to: 'returned' }, yj),
    ),

    spr2wspcx: opened(lists.waiting('final')),
    spr2sptgcx: opened(of.passedBy('final')),
    sp2tg: step(`终审通过${what}`, ({ id, round }, call) => {
      adopt(of, call.db, road.pass(call, id, { from: 'final', to: 'passed', round }))
      // The day's reminders went out before this settlement date was known.
      remindOfSettlements(call.office)
    }),
    sp2th: step(`终审退回${what}`, ({ id, yj }, call) =>
      road.sendBack(call, id, { from: 'final', to: 'objected' }, yj),
    ),
  }
}

const { elements, contract, account } = runs

export const elementAnswers: Answered<typeof elementStage> = {
  ...answersOf(elements),
  yhmbccx: opened(elements.lists.own('draft')),
  cpxxbc: firstStep('保存产品要素草稿', elements.stage.writers, saveDraft),
  cpxxtj: firstStep('提交产品要素', elements.stage.writers, (form, call) => {
    const draft = draftOf(call)
    const cpid = draft?.name.trim() === form.jbxx_cpmc.trim() ? draft.cpid : newProduct(call.db)
    sendElements({ ...form, cpid }, call)
  }),
  cpxxxg: firstStep('重新提交产品要素', elements.stage.writers, sendElements),
}

export const contractAnswers: Answered<typeof contractStage> = {
  ...answersOf(contract),
  htcpmccx: { may: 'staff', read: (_, call) => dueFor(contract, call) },
  htxxtj: firstStep('提交合同要素', contract.stage.writers, (form, call) => send(contract, call, form)),
}

export const accountAnswers: Answered<typeof accountStage> = {
  ...answersOf(account),
  htcpmccx: { may: 'staff', read: (_, call) => dueFor(account, call) },
  zhxxtj: firstStep('提交账户要素', account.stage.writers, (form, call) => send(account, call, form)),
}

const approvers = ({ stage }: Runs, { db, caller }: Call) =>
  holdersOf(db, stage.approvers).filter(({ yhm }) => yhm !== caller.yhm)

/** The values of the stage's own fields */
const entered = ({ stage }: Runs, all: Values): Values => eachOf<ProductKey, string>(stage.entered, (key) => all[key]!)

/** Sends a stage of a product to its first approver: for the first time, again, or as a change of what has passed. */
function send(of: Runs, call: Call, form: Values & { cpid: string; spr: string }) {
  const { road, stage, lists } = of
  const { cpid, htfj } = form
  const { db, office } = call
  const product = db.select({ passed: products.stagesPassed }).from(products).where(eq(products.cpid, cpid)).get()
  if ((product ?? refuse()).passed < stage.number - 1) refuse('wtg')
  if (!of.isOpenTo(call, cpid)) refuse('tr')
  of.notUnderReview(db, cpid)

  const run = of.newest(db, cpid)
  const values = withSecrets(entered(of, form), (secret) => office.secrets.seal(secret))
  const way = {
    to: 'first' as const,
    next: chosen(approvers(of, call), form.spr, 'wspr'),
    pictures: htfj === undefined ? undefined : { mlstr: 'wdhtfj' as const, subFolder: contractFolder, fjstr: htfj },
  }
  if (run && run.state !== 'passed') {
    takeOver(of, call, run)
    road.send(call, run.id, { ...way, from: ['draft', 'returned', 'withdrawn'] }, values)
  } else {
    // A change is a run of its own, so that nothing reviewed is lost. The news of the pass is old by now.
    if (run) lists.show(call, eq(records.id, run.id))
    road.file(call, way, { ...values, cpid })
  }
}

function takeOver(of: Runs, call: Call, { id, cpid, sqr, state }: ReturnType<Runs['find']>[number]) {
  if (sqr === call.caller.yhm) return
  if (!of.isOpenTo(call, cpid) || (state !== 'returned' && state !== 'withdrawn')) refuse()
  of.road.reassign(call, id, call.caller.yhm)
}

/** Deletes a run that came back. Its product goes with it only if nothing of it has ever passed. */
function remove(of: Runs, call: Call, cpid: string) {
  const { db } = call
  const run = of.newest(db, cpid) ?? refuse()
  takeOver(of, call, run)
  of.road.remove(call, run.id, ['returned', 'withdrawn'])
  if (!elements.newest(db, cpid)) deleteForGood(db, products.cpid, cpid)
}

/** What has passed its final review becomes the product's, in place of what had passed before. */
function adopt(of: Runs, db: Database, run: typeof productRuns.$inferSelect) {
  db.update(products)
    .set({ ...entered(of, run), stagesPassed: sql`max(${products.stagesPassed}, ${of.stage.number})` })
    .where(eq(products.cpid, run.cpid))
    .run()
  const earlier = of.find(db, of.before(run)).map(({ id }) => id)
  db.delete(records).where(inArray(records.id, earlier)).run()
}

/**
 * The products whose stage before has passed, and of which nobody has sent this one. There are none for somebody
 * whom only a returned run has led to the screen.
 */
function dueFor(of: Runs, call: Call) {
  if (!of.writes(call)) return []
  const isBegun = sql`exists (
    select 1 from ${productRuns} cross join ${records}
    where ${and(eq(productRuns.cpid, products.cpid), eq(records.id, productRuns.id), of.ofKind)})`
  return call.db
    .select({ cpid: products.cpid, jbxx_cpmc: products.jbxx_cpmc, cpht_qssj: products.cpht_qssj })
    .from(products)
    .where(and(eq(products.stagesPassed, of.stage.number - 1), sql`not ${isBegun}`))
    .orderBy(desc(products.cpid))
    .all()
}

function newProduct(db: Database): string {
  const cpid = freshKey(db, products.cpid)
  db.insert(products).values({ cpid, filed: timestamp() }).run()
  return cpid
}

const draftOf = ({ db, caller }: Call) =>
  elements.find(db, and(eq(records.sqr, caller.yhm), elements.ofKind, elements.standsAt('draft'))).at(0)

function saveDraft(form: Received<typeof elementStage.cpxxbc>, call: Call) {
  const { db } = call
  const draft = draftOf(call)
  const cpid = draft?.cpid ?? newProduct(db)
  checkName(db, cpid, form.jbxx_cpmc)
  if (draft) db.update(productRuns).set(entered(elements, form)).where(eq(productRuns.id, draft.id)).run()
  else elements.road.file(call, { to: 'draft' }, { ...entered(elements, form), cpid })
}

function sendElements(form: Received<typeof elementStage.cpxxxg>, call: Call) {
  send(elements, call, form)
  checkName(call.db, form.cpid, form.jbxx_cpmc)
}

/** A product holds the name that has passed, and the one that it has asked for. A draft holds none. */
function checkName(db: Database, cpid: string, name: string) {
  const isNamesake = and(ne(productRuns.cpid, cpid), sql`trim(${productRuns.jbxx_cpmc}) = trim(${name})`)
  if (elements.find(db, and(elements.ofKind, ne(records.state, 'draft'), isNamesake)).length) refuse('cm')
}
