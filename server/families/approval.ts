import { and, eq, exists, inArray, isNull, like, or, type SQL, sql } from 'drizzle-orm'
import { type SQLiteColumn, type SQLiteTable, text } from 'drizzle-orm/sqlite-core'
import type { ApproverOption } from '../../wire/admin/staff'
import { key, ownKey } from '../office/columns'
import type { Database } from '../office/database'
import { type Call, refuse } from '../office/operations'
import { named } from '../office/people'
import { users } from '../office/schema'
import { timestamp } from '../office/time'
import { turns } from './schema'

export type RequestState = 'pending' | 'passed' | 'returned'

/** The columns that every kind of request has, for its own table to begin with. */
export const requestColumns = () => ({
  id: ownKey().primaryKey(),
  /** Applicant */
  sqr: key()
    .notNull()
    .references(() => users.yhm),
  /** The month in which it starts */
  riqi: text().notNull(),
  state: text({ enum: ['pending', 'passed', 'returned'] }).notNull().default('pending'),
  /** Advice with which it was returned */
  thyj: text().notNull().default(''),
})

type RequestTable = SQLiteTable & Record<'id' | 'sqr' | 'riqi' | 'state' | 'thyj', SQLiteColumn>

/** A person decides on a request; where it matters, at this level only. */
interface Decision {
  id: string
  yhm: string
  level?: number
}

/** The person chosen as approver, who must be one of those offered. */
export function chosen(offered: ApproverOption[], yhm: string): string {
  return offered.some((person) => person.yhm === yhm) ? yhm : refuse()
}

/**
 * The road of a kind of request, from its applicant through one or more approvers and back.
 * `sp` is the type code under which it counts for the approver, `xx` the one under which its result counts
 * for the applicant.
 */
export class Approval {
  constructor(
    private readonly table: RequestTable,
    private readonly codes: { sp: string; xx: string },
  ) {}

  /** Asks a person for a decision. */
  ask(db: Database, id: string, yhm: string, level = 1) {
    this.giveTurn(db, this.codes.sp, id, yhm, level)
  }

  /** Passes at one level and asks the next approver, who can't be the applicant himself. */
  passOn(db: Database, decision: Decision, next: string) {
    const level = this.decide(db, decision, 'passed')
    const applicant = db.select({ sqr: this.table.sqr }).from(this.table).where(eq(this.table.id, decision.id)).get()
    if (applicant?.sqr === next) refuse()
    this.ask(db, decision.id, next, level + 1)
  }

  /** How an approver's two decisions are answered; at `level` a pass is the last. */
  decisions(kind: string, level?: number) {
    return {
      pass: {
        may: 'staff' as const,
        log: `通过${kind}`,
        write: ({ id }: { id: string }, { db, caller: { yhm } }: Call) => {
          this.decide(db, { id, yhm, level }, 'passed')
          this.end(db, id, { state: 'passed' })
          return 'cg' as const
        },
      },
      sendBack: {
        may: 'staff' as const,
        log: `退回${kind}`,
        write: ({ id, yj }: { id: string; yj: string }, { db, caller: { yhm } }: Call) => {
          this.decide(db, { id, yhm }, 'returned')
          this.end(db, id, { state: 'returned', thyj: yj })
          return 'cg' as const
        },
      },
    }
  }

  /**
   * The lists that the screens of a kind of request read, answered alike for every kind. `select` gives the
   * kind's rows under a condition, the newest first.
   */
  lists<Row extends { id: string }>(select: (db: Database, condition?: SQL) => Row[]) {
    const { sqr, riqi, state } = this.table
    return {
      /** The applicant's requests of a month in a state, with every result that he has yet to see */
      own: (wanted: RequestState) => ({
        may: { user: 'yhm' } as const,
        read: ({ yhm, riqi }: { yhm: string; riqi: string }, { db }: Call) => {
          const listed = or(this.concerns(db, riqi), this.hadTurn(db, this.codes.xx, yhm, isNull(turns.outcome)))
          const rows = select(db, and(eq(sqr, yhm), eq(state, wanted), listed))
          // What still waits has no result to see.
          if (wanted !== 'pending') this.seen(db, yhm, rows)
          return rows
        },
      }),
      /** What waits for an approver, the longest waiting first */
      waiting: {
        may: { user: 'yhm' } as const,
        read: ({ yhm }: { yhm: string }, { db }: Call) =>
          select(db, this.hadTurn(db, this.codes.sp, yhm, isNull(turns.outcome))).reverse(),
      },
      /** What an approver passed or returned, by month */
      decided: (outcome: 'passed' | 'returned') => ({
        may: { user: 'yhm' } as const,
        read: ({ yhm, riqi }: { yhm: string; riqi: string }, { db }: Call) =>
          select(db, and(this.hadTurn(db, this.codes.sp, yhm, eq(turns.outcome, outcome)), this.concerns(db, riqi))),
      }),
      /** Everybody's passed requests of a month by name, for who holds the query's column */
      query: (column: number) => ({
        may: { column },
        read: (fields: { xm: string; riqi: string }, { db }: Call) =>
          select(db, and(eq(riqi, fields.riqi), eq(state, 'passed'), named(fields.xm))),
      }),
    }
  }

  /** Column: name of the approver at a level, or the text for a level that names nobody. */
  approver(level: number, nobody = ''): SQL<string> {
    return this.ofLevel(level, sql`${users.xm}`, nobody)
  }

  /** Column: how the decision at a level stands. */
  status(level: number, nobody = ''): SQL<string> {
    return this.ofLevel(
      level,
      sql`case ${turns.outcome} when 'passed' then '已通过' when 'returned' then '已退回' else '待审批' end`,
      nobody,
    )
  }

  /** Column: "0" while the request waits for a decision at the level. */
  undecided(level: number): SQL<string> {
    return this.ofLevel(level, sql`case when ${turns.outcome} is null then '0' else '1' end`, '1')
  }

  /** Tells whether one of an applicant's requests names a picture in the column. */
  namesPicture(column: SQLiteColumn) {
    const { id, sqr } = this.table
    return (db: Database, applicant: string, fj: string): boolean =>
      !!db
        .select({ id })
        .from(this.table)
        .where(and(eq(sqr, applicant), eq(column, fj)))
        .get()
  }

  /**
   * Ends the person's turn. Refused when it isn't his, or no longer: of two taps, two phones or a repeated
   * request only the first decides.
   */
  private decide(db: Database, { id, yhm, level }: Decision, outcome: 'passed' | 'returned'): number {
    const turn = db
      .update(turns)
      .set({ outcome, done: timestamp() })
      .where(
        and(
          eq(turns.lx, this.codes.sp),
          eq(turns.request, id),
          eq(turns.yhm, yhm),
          isNull(turns.outcome),
          level === undefined ? undefined : eq(turns.level, level),
        ),
      )
      .returning({ level: turns.level })
      .get()
    return turn?.level ?? refuse()
  }

  /** Settles the request, which then counts for the applicant until he has looked at it. */
  private end(db: Database, id: string, result: { state: RequestState; thyj?: string }) {
    const { sqr } = db
      .update(this.table)
      .set(result)
      .where(eq(this.table.id, id))
      .returning({ sqr: this.table.sqr })
      .get() as { sqr: string }
    this.giveTurn(db, this.codes.xx, id, sqr)
  }

  private giveTurn(db: Database, lx: string, request: string, yhm: string, level = 1) {
    db.insert(turns).values({ lx, request, yhm, level, since: timestamp() }).run()
  }

  /** The applicant has looked at these requests: their results count no longer. */
  private seen(db: Database, yhm: string, requests: { id: string }[]) {
    const ids = requests.map(({ id }) => id)
    db.update(turns)
      .set({ outcome: 'seen', done: timestamp() })
      .where(and(eq(turns.yhm, yhm), eq(turns.lx, this.codes.xx), isNull(turns.outcome), inArray(turns.request, ids)))
      .run()
  }

  /**
   * Condition: the request begins in the month, or was filed or decided in it. So this month's lists show what
   * is new, also of a leave next month.
   */
  private concerns(db: Database, month: string): SQL | undefined {
    const ofRequest = and(inArray(turns.lx, [this.codes.sp, this.codes.xx]), eq(turns.request, this.table.id))
    const moved = db
      .select({ id: turns.id })
      .from(turns)
      .where(and(ofRequest, like(turns.since, `${month}%`)))
    return or(eq(this.table.riqi, month), exists(moved))
  }

  /** Condition: it was the person's turn with the request under the type code, with this outcome. */
  private hadTurn(db: Database, lx: string, yhm: string, outcome: SQL): SQL {
    const mine = and(eq(turns.lx, lx), eq(turns.yhm, yhm), outcome)
    return inArray(this.table.id, db.select({ id: turns.request }).from(turns).where(mine))
  }

  private ofLevel(level: number, column: SQL, nobody: string): SQL<string> {
    return sql`coalesce((
      select ${column} from ${turns} join ${users} on ${users.yhm} = ${turns.yhm}
      where ${turns.lx} = ${this.codes.sp} and ${turns.request} = ${this.table.id} and ${turns.level} = ${level}
      order by ${turns.id} desc limit 1
    ), ${nobody})`
  }
}
