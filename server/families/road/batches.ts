import { and, asc, eq, type SQL, sql } from 'drizzle-orm'
import type { RecordFolder } from '../../../wire/attachments/pictures'
import type { Received } from '../../../wire/operation'
import { faultOfItem, fromHundredths, inHundredths, type Item, type saveItem } from '../../../wire/requests/batch'
import type { Database } from '../../office/database'
import type { Call } from '../../office/operations'
import { refuse } from '../../office/refusals'
import { holdsColumn } from '../../office/rights'
import { records } from '../../office/schema'
import { timestamp } from '../../office/time'
import { pictureCount, pictureNames } from '../pictures/pictures'
import { batchItems } from './batches.schema'
import { type KindTable, ownStep, type Road, step } from './road'

/** Column of a list of records: the sum of each one's items. */
export const batchTotal: SQL<string> = sql`(
  select coalesce(sum(${batchItems.hundredths}), 0) from ${batchItems} where ${batchItems.record} = ${records.id}
)`.mapWith(fromHundredths)

/** How many items a batch can have */
const largestBatch = 1000

/**
 * Records that come with a batch of items. The items that an applicant has not sent yet belong to his one record at
 * the station `draft`, so a batch has the key of its record. Items and pictures change only in his hands.
 */
export function batchesOf<S extends string, T extends KindTable>(
  road: Road<S | 'draft', T>,
  kind: {
    /** What the operation log calls the kind: 报销 */
    name: string
    mlstr: RecordFolder
    /** The values of a draft */
    blank: Omit<T['$inferInsert'], 'id'>
    /** Where a record is sent to, and where it stands when it has come back */
    first: NoInfer<S>
    returned: NoInfer<S>[]
    /** Who holds the column may read the items of everybody's records at these stations. */
    query: { column: number; at: NoInfer<S>[] }
    /** Several items may have one name. */
    namesakes?: boolean
  },
) {
  const { name, mlstr, first, returned } = kind
  const withApplicant = ['draft' as const, ...returned]
  const his = ({ caller }: Call) => and(eq(records.sqr, caller.yhm), eq(records.kind, road.kind))

  function draftOf(call: Call): string | undefined {
    return call.db
      .select({ id: records.id })
      .from(records)
      .where(and(his(call), eq(records.state, 'draft')))
      .get()?.id
  }

  /** The items of a record; with the empty key, those that the caller has not sent yet. */
  function items(call: Call, pc: string): Item[] {
    return call.db
      .select()
      .from(batchItems)
      .where(eq(batchItems.record, pc || (draftOf(call) ?? '')))
      .orderBy(asc(batchItems.ggid))
      .all()
      .map(({ ggid, mc, hundredths }) => ({ ggid: String(ggid), mc, je: fromHundredths(hundredths) }))
  }

  function mayRead({ pc, sqr }: { pc: string; sqr?: string }, call: Call): boolean {
    const { db, caller } = call
    if (!pc) return (sqr ?? caller.yhm) === caller.yhm
    if (road.involves(call, pc)) return true
    return kind.query.at.includes(road.get(db, pc)?.state as S) && holdsColumn(db, caller.yhm, kind.query.column)
  }

  /** The values of an item for a batch that is in the caller's hands. */
  function checked(form: Received<typeof saveItem>, call: Call, pc: string) {
    road.held(call, pc, withApplicant)
    if (faultOfItem(form)) refuse()
    const mc = form.mc.trim()
    const gathered = items(call, pc)
    if (!form.id && gathered.length >= largestBatch) refuse()
    const namesakes = gathered.filter((item) => item.mc === mc)
    const meant = kind.namesakes ? Number(form.tms ?? 0) : 0
    if (namesakes.length > meant && !namesakes.some(({ ggid }) => ggid === form.id)) refuse('cm')
    return { record: pc, mc, hundredths: inHundredths(form.je) }
  }

  type Values = Partial<T['$inferInsert']>

  return {
    items,
    mayRead,
    /** What the lists of every such kind hold */
    columns: {
      pc: records.id,
      round: records.round,
      fjstr: pictureNames(mlstr),
      wjcount: pictureCount(mlstr),
      spr: road.personId(first),
    },

    /** Sends the caller's draft, or his returned record `pc`, to the approver `spr`. */
    send(call: Call, form: Sending, values: Values) {
      const { db, caller } = call
      const id = form.pc ?? draftOf(call) ?? ''
      if (form.pc) road.held(call, id, returned)
      if (!items(call, id).length) refuse('wsx')

      const pictures = { mlstr, subFolder: caller.yhm, fjstr: form.fj }
      road.send(call, id, { from: withApplicant, to: first, next: form.spr, pictures }, values)
      // A record begins when it is sent, however long its items were gathered.
      const filed = timestamp()
      if (!form.pc)
        db.update(records)
          .set({ filed, riqi: filed.slice(0, 7) })
          .where(eq(records.id, id))
          .run()
    },

    remove: ownStep(`删除${name}申请`, ({ pc }: { pc: string }, call) => road.remove(call, pc, returned)),

    addItem: {
      may: 'staff' as const,
      log: `添加${name}事项`,
      write(form: Received<typeof saveItem>, call: Call) {
        const pc = form.pc || (draftOf(call) ?? road.file(call, { to: 'draft' }, kind.blank))
        call.db
          .insert(batchItems)
          .values(checked({ ...form, id: '' }, call, pc))
          .run()
        return `cg${pc}` as const
      },
    },
    changeItem: {
      may: 'staff' as const,
      log: `修改${name}事项`,
      write(form: Received<typeof saveItem>, call: Call) {
        const pc = batchOf(call.db, form.id)
        call.db
          .update(batchItems)
          .set(checked(form, call, pc))
          .where(isItem(form.id))
          .run()
        return `cg${pc}` as const
      },
    },
    removeItem: step(`删除${name}事项`, ({ ggid }: { ggid: string }, call) => {
      road.held(call, batchOf(call.db, ggid), withApplicant)
      call.db.delete(batchItems).where(isItem(ggid)).run()
    }),
  }
}

/** What every form says that sends a batch */
interface Sending {
  pc?: string
  spr: string
  fj: string
}

/** The key of the record to which an item belongs. */
export function batchOf(db: Database, ggid: string): string {
  return db.select().from(batchItems).where(isItem(ggid)).get()?.record ?? refuse()
}

const isItem = (ggid: string) => eq(batchItems.ggid, Number(ggid))
