import { and, desc, eq, gte, inArray, isNull, lt, ne, not, or, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import type { SelectResultFields } from 'drizzle-orm/query-builders/select.types'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { RecordRow } from '../../../wire/requests/request'
import { type Database, rowsFrom } from '../../office/database'
import type { Call } from '../../office/operations'
import { named } from '../../office/people'
import { records, turns, users } from '../../office/schema'
import { timestamp } from '../../office/time'
import { type KindTable, listOf, type Road } from './road'

/** Who reads a list, and the month or year where it has such a filter */
interface Reader {
  yhm: string
  riqi?: string
}

/**
 * The lists that the screens of a kind of record read, answered alike for every kind. Their rows hold what all
 * records have, and `columns`, which may come from the row of one more table `beside` each record too.
 */
export function listsOf<S extends string, T extends KindTable, C extends Record<string, SQLiteColumn | SQL>>(
  road: Road<S, T>,
  columns: C,
  beside?: { table: SQLiteTable; on: SQL },
) {
  type Row = RecordRow & SelectResultFields<C>
  const stations = Object.keys(road.stations) as S[]
  const codesOf = (at: S[]) => at.flatMap((station) => road.stations[station].lx ?? [])
  // The "+" keeps the database from going by the state: most records of a kind stand at its last station.
  const standsAt = (at?: S | S[]) => at && inArray(sql`+${records.state}`, listOf(at))

  /** The rows under a condition, the newest first. The reason for a detour is told only to the reader who got it. */
  function select(db: Database, condition?: SQL, order: SQL[] = [desc(records.id)], reader?: string): Row[] {
    const detour = reader
      ? sql`iif(${road.isOnDetour()}, iif(${waitsFor(reader, stations)}, ${records.thyj}, ''), '')`
      : sql`''`
    const common = { id: records.id, sqr: records.sqr, sqrxm: users.xm, thyj: road.advice(), detour }
    const fields: Record<string, SQLiteColumn | SQL> = { ...common, ...columns }
    // Cross joins keep the order of the tables: every condition narrows the records first.
    const joined = db
      .select(fields)
      .from(records)
      .crossJoin(road.table as SQLiteTable)
      .crossJoin(users)
      .$dynamic()
    const values = (beside ? joined.crossJoin(beside.table) : joined)
      .where(and(eq(road.table.id, records.id), eq(users.yhm, records.sqr), beside?.on, condition))
      .orderBy(...order)
      .values()
    return rowsFrom(fields, values as unknown[][]) as Row[]
  }

  /** The same for the caller to look at: he has now seen what waits for him among them. */
  function show({ db, caller }: Call, condition?: SQL, order?: SQL[]): Row[] {
    const rows = select(db, condition, order, caller.yhm)
    const unshown = and(turnsOf(caller.yhm, stations), isNull(turns.outcome), isNull(turns.shown))
    const listed = new Set(rows.map(({ id }) => id))
    const fresh = db
      .select({ id: turns.id, record: turns.record, station: turns.station })
      .from(turns)
      .where(unshown)
      .all()
      .filter(({ record }) => listed.has(record))
    if (!fresh.length) return rows

    const shown = timestamp()
    db.transaction(() => {
      for (const { id, station } of fresh) {
        const end = road.stations[station as S].duty === 'see' && { outcome: 'seen' as const, done: shown }
        db.update(turns)
          .set({ shown, ...end })
          .where(eq(turns.id, id))
          .run()
      }
    })
    return rows
  }

  function turnsOf(yhm: string, at: S[]) {
    return and(eq(turns.yhm, yhm), inArray(turns.lx, codesOf(at)), inArray(turns.station, at))
  }

  /** Condition: it is the person's turn with the record. */
  function waitsFor(yhm: string, at: S | S[]): SQL {
    const open = and(turnsOf(yhm, listOf(at)), isNull(turns.outcome))
    return sql`${records.id} in (select ${turns.record} from ${turns} where ${open})`
  }

  /** Condition: since the record was last sent, the person's turn at a station has ended so. */
  function handledBy(yhm: string, at: S | S[], outcome: 'passed' | 'returned' | 'handed'): SQL {
    const ended = and(turnsOf(yhm, listOf(at)), eq(turns.outcome, outcome))
    const rounds = sql`select ${turns.record}, ${turns.round} from ${turns} where ${ended}`
    return sql`(${records.id}, ${records.round}) in (${rounds})`
  }

  /**
   * Condition: the record begins in the period or moved in it. What waits for the reader counts as moving now, and
   * what he has looked at as having moved then: it stands in the period with which his screen opens, and stays there.
   */
  function concerns({ yhm, riqi }: Reader): SQL | undefined {
    if (!riqi) return
    const anyTurn = (condition?: SQL) =>
      sql`exists (select 1 from ${turns} where ${and(eq(turns.record, records.id), condition)})`
    const stepped = or(within(turns.since, riqi), and(within(turns.done, riqi), ne(turns.outcome, 'seen')))
    const hisTurns = (condition?: SQL) =>
      sql`${records.id} in (select ${turns.record} from ${turns} where ${and(turnsOf(yhm, lookedAt), condition)})`
    return or(
      within(records.riqi, riqi),
      within(records.moved, riqi),
      and(gte(records.moved, riqi), lt(records.filed, `${riqi}~`), anyTurn(stepped)),
      lookedAt.length ? hisTurns(and(eq(turns.outcome, 'seen'), within(turns.done, riqi))) : undefined,
      timestamp().startsWith(riqi) ? waitsFor(yhm, stations) : undefined,
    )
  }
  const lookedAt = stations.filter((station) => road.stations[station].duty === 'see')

  /** A list of the user himself. */
  const his = <R extends Reader>(condition: (reader: R) => SQL | undefined, order?: SQL[]) => ({
    may: { user: 'yhm' } as const,
    read: (reader: R, call: Call) => show(call, and(condition(reader), concerns(reader)), order),
  })

  const ofKind = eq(records.kind, road.kind)
  const begunIn = (period: string) => and(ofKind, within(records.riqi, period))
  const begunOrMovedIn = (period: string) => or(begunIn(period), and(ofKind, within(records.moved, period)))

  /** Condition: the record was passed in the period at one of the stations, which it passes only once. */
  const passedIn = (at: S | S[]) => (period: string) =>
    and(ofKind, gte(records.moved, period), lt(records.filed, `${period}~`), within(road.doneAt(at), period))

  /** Condition: the record is the person's own, and stands at one of the stations. */
  const filedBy = (yhm: string, at: S[]) => and(eq(records.sqr, yhm), sql`+${ofKind}`, standsAt(at))

  return {
    select,
    show,
    his,
    filedBy,
    waitsFor,
    handledBy,
    concerns,
    begunIn,
    passedIn,
    /** The applicant's records that stand at one of the stations */
    own: (...at: S[]) => his(({ yhm }) => filedBy(yhm, at)),
    /** What waits for a person at one of the stations, the longest waiting first */
    waiting: (...at: S[]) => his(({ yhm }) => waitsFor(yhm, at), [sql`${records.moved}`, sql`${records.id}`]),
    /**
     * What a person passed, returned or handed on at a station, unless it has come back to him there; with `now`,
     * only what stands there now
     */
    handled: (at: S | S[], outcome: 'passed' | 'returned' | 'handed', now?: S | S[]) =>
      his(({ yhm }) => and(handledBy(yhm, at, outcome), now ? standsAt(now) : not(waitsFor(yhm, at)))),
    /**
     * Everybody's records at one of the stations, for who holds the query's column; with `xm`, by a part of the
     * applicant's name. A period holds what begins in it and what moved in it last. What is added up (money, days,
     * goods) must stand in one period only, and says in which.
     */
    query: (column: number | number[], at: S | S[], inPeriod = begunOrMovedIn) => ({
      may: { column },
      read({ riqi, xm }: { riqi?: string; xm?: string }, { db }: Call) {
        const listed = riqi ? and(inPeriod(riqi), standsAt(at)) : and(ofKind, inArray(records.state, listOf(at)))
        return select(db, and(listed, xm ? named(xm) : undefined))
      },
    }),
  }
}

/** Condition: a month, day or time lies in the period, which is a year, a month or a day. */
export const within = (column: SQLWrapper, period: string) => and(gte(column, period), lt(column, `${period}~`))
