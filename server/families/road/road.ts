import { and, count, desc, eq, gte, inArray, isNull, lte, ne, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { key } from '../../office/columns'
import { columnOf, titleOf } from '../../office/counts'
import type { Database } from '../../office/database'
import { type Office, theOffice } from '../../office/office'
import type { Call } from '../../office/operations'
import { refuse } from '../../office/refusals'
import { isPresent } from '../../office/people'
import { messages, records, turns, users } from '../../office/schema'
import { timestamp, today } from '../../office/time'
import { holdersOf } from '../people/approvers'
import { attach, type NamedPictures } from '../pictures/pictures'

/**
 * A place where a record can stand, and whose turn it is there. A station without a duty is nobody's turn: a
 * draft, or the end.
 */
export interface Station<S extends string = string> {
  /**
   * - 'decide': of one person, never the applicant
   * - 'do': of one person, who may be the applicant (a cashier has claims too)
   * - 'answer': of the applicant, until he acts
   * - 'see': of the applicant, until a list has shown it to him
   */
  duty?: 'decide' | 'do' | 'answer' | 'see'
  /** Type code under which the turn is counted: that of the entry behind which it waits */
  lx?: string
  /** What the message to the person says after the entry's title, in place of the applicant's name */
  says?: string
  /** No screen appoints its people: any holder of its entry's column can carry on for one who has left. */
  anyHolder?: boolean
  /** What comes back to the person of this other station has a station of its own here. */
  personOf?: S
  /**
   * Where a record goes when its person here has left, the nearest first, each station with what is said there. It
   * goes to the first at which somebody can carry on, and stays while there is none. Unless told, it goes to the
   * road's `fallback`.
   */
  left?: Partial<Record<S, string>>
}

/** The key of a kind's own table: that of its row among all records. */
export const recordKey = () =>
  key()
    .primaryKey()
    .references(() => records.id, { onDelete: 'cascade' })

export type KindTable = SQLiteTable & { id: SQLiteColumn }

type Common = typeof records.$inferSelect

/** A record with the fields of its kind */
type Whole<S, T extends KindTable> = Common & T['$inferSelect'] & { state: S }

/** Who acts; all that a road needs of a call. */
type Acting = Pick<Call, 'db'> & { caller: { yhm: string } }

type Outcome = NonNullable<typeof turns.$inferSelect.outcome>

interface Way<S, R> {
  /** Where the record must stand */
  from: S | S[]
  to: S
  /** Whose turn it is there, unless it is the applicant's or nobody's */
  next?: string | ((record: R) => string)
}

/** Where the office takes a record that can't stay where it is, to whom and with what words */
interface Detour<S> {
  to: S
  next?: string
  says: string
}

/** What a record is given when it is filed, or sent anew */
interface Contents {
  /** The month in which it begins */
  riqi?: string
  pictures?: NamedPictures
}

/**
 * How many records of a kind one person can have waiting, and can file in a month. Lists are read whole, so theirs
 * must stay short; a clerk who begins the costs of 200 companies every month is far from it.
 */
export const mostRecords = 2000

const roads = new Map<string, Pick<Road<string, KindTable>, 'stations' | 'detour' | 'takeDetour'>>()

/** The stations of every kind of record */
export const allStations = (): Station[] => [...roads.values()].flatMap(({ stations }) => Object.values(stations))

/**
 * The road of a kind of record, from station to station. Every step ends the open turn, which must be the
 * caller's, and gives the next one; any other step is refused. So of two taps or two phones only
 * the first moves the record.
 */
export class Road<S extends string, T extends KindTable> {
  constructor(
    readonly kind: string,
    readonly table: T,
    readonly stations: Record<S, Station<NoInfer<S>>>,
    /** Where a record goes back to when nobody is left to decide on it */
    private readonly fallback: NoInfer<S> | ((record: T['$inferSelect']) => NoInfer<S>),
    /**
     * Where people act by an appointment that can pass to another: who has it now, and gets what comes back. It is
     * that of the station, or without one the applicant's.
     */
    private readonly successor?: (db: Database, record: T['$inferSelect'], at?: NoInfer<S>) => string | null,
  ) {
    roads.set(kind, this)
  }

  /** Files a record of the caller and returns its key. More than `mostRecords` are refused with "gd". */
  file(call: Acting, start: Contents & { to: S; next?: string }, values: Omit<T['$inferInsert'], 'id'>): string {
    const { db, caller } = call
    const { riqi = today().slice(0, 7), to, next, pictures } = start
    if (this.hasTooMany(db, caller.yhm)) refuse('gd')
    const now = timestamp()
    const record = db
      .insert(records)
      .values({ kind: this.kind, sqr: caller.yhm, riqi, state: to, filed: now, moved: now })
      .returning()
      .get()
    db.insert(this.table)
      .values({ ...values, id: record.id } as T['$inferInsert'])
      .run()
    if (pictures) attach(db, record.id, pictures)
    this.giveTurn(db, record, to, next, caller.yhm)
    return record.id
  }

  /**
   * The caller has done his part: the record goes on. Where he says in which `round` he saw it, one that was sent
   * again since is refused with "ygx": it may no longer be what he means to pass.
   */
  pass(call: Acting, id: string, way: Way<S, Whole<S, T>> & { round?: string }) {
    if (way.round && Number(way.round) !== this.held(call, id, way.from).round) refuse('ygx')
    return this.walk(call, id, way, 'passed')
  }

  /** The caller leaves his part to somebody else, at this station or another. */
  handOn(call: Acting, id: string, way: Way<S, Whole<S, T>>) {
    const record = this.walk(call, id, way, 'handed')
    if (way.to === record.state && this.lastHolder(call.db, record, way.to) === call.caller.yhm) refuse()
    return record
  }

  /** The applicant sends a draft, or a returned record again. What was decided before counts no longer. */
  send(call: Acting, id: string, way: Way<S, Whole<S, T>> & Contents, values?: Partial<T['$inferInsert']>) {
    const { db } = call
    const record = { ...this.take(call, id, way.from, 'passed'), ...values }
    if (values) db.update(this.table).set(values).where(eq(this.table.id, id)).run()
    if (way.riqi) db.update(records).set({ riqi: way.riqi }).where(eq(records.id, id)).run()
    if (way.pictures) attach(db, id, way.pictures)
    this.move(call, { ...record, round: record.round + 1, thyj: '' }, way.to, nextOf(way, record))
    return record
  }

  /** Returns the record with advice: to the applicant, or to whoever had it at an earlier station. */
  sendBack(call: Acting, id: string, { from, to }: Way<S, never>, thyj: string) {
    const { personOf = to } = this.stations[to]
    const record = this.take(call, id, from, 'returned')
    const earlier = isOfOne(this.stations[to]) ? this.lastHolder(call.db, record, personOf) : undefined
    const isGone = earlier !== undefined && !isPresent(call.db, earlier)
    this.move(call, { ...record, thyj }, isGone ? this.fallbackOf(record) : to, earlier)
    return record
  }

  /**
   * The applicant takes his record back. Once a list has shown it to its approver, or it has gone on to a station
   * `beyond`, that is refused with `read`.
   */
  withdraw(call: Acting, id: string, way: Way<S, never> & { read?: string; beyond?: S[] }, thyj = '') {
    const { from, to, read = 'sb', beyond = [] } = way
    const record = this.ownedBy(call, id)
    if (beyond.includes(record.state as S)) refuse(read)
    if (!listOf(from).includes(record.state as S)) refuse()
    const ended = this.endTurns(call.db, id, 'withdrawn')
    if (isOfOne(this.stations[record.state as S]) && ended.some(({ shown }) => shown)) refuse(read)
    this.move(call, { ...record, thyj }, to)
    return record
  }

  /** The applicant deletes his record, and with it all that hangs on it. */
  remove(call: Acting, id: string, from: S | S[]) {
    const record = this.held(call, id, from)
    if (record.sqr !== call.caller.yhm) refuse()
    call.db.delete(records).where(eq(records.id, id)).run()
    return record
  }

  /** Gives the open turn to the successor of its person. Where it is the applicant's, the record becomes his. */
  reassign(call: Acting, id: string, yhm: string) {
    const record = this.get(call.db, id) ?? refuse()
    const state = record.state as S
    this.endTurns(call.db, id, 'handed')
    this.move(call, isOfOne(this.stations[state]) ? record : { ...record, sqr: yhm }, state, yhm)
  }

  /** The nearest place at which somebody can carry on with a record whose person has left the company. */
  detour(db: Database, id: string): Detour<S> | undefined {
    const record = this.get(db, id)!
    const station = this.stations[record.state as S]
    if (!isOfOne(station)) return
    const ways = station.left ?? { [this.fallbackOf(record)]: '审批人已离职，请重新提交' }
    for (const [to, says] of Object.entries(ways) as [S, string][]) {
      if (!isOfOne(this.stations[to])) return { to, says }
      const next = this.carriesOn(db, record, to)
      if (next) return { to, next, says }
    }
  }

  /** Takes a record from somebody who has left, or recalls it because what was decided on has changed. */
  takeDetour(db: Database, id: string, { to, next, says }: Detour<S>, why: 'left' | 'recalled' = 'left') {
    const record = this.get(db, id)!
    this.endTurns(db, id, why)
    // What its last person was told is not lost with him.
    const thyj = record.thyj.includes(says) ? record.thyj : record.thyj ? `${says}（${record.thyj}）` : says
    this.move({ db, caller: theOffice }, { ...record, thyj }, to, next, says)
  }

  /** The record with this key, if it is of this kind: kinds may share a table. */
  get(db: Database, id: string): Whole<S, T> | undefined {
    const common = db
      .select()
      .from(records)
      .where(and(eq(records.id, id), eq(records.kind, this.kind)))
      .get()
    return common && ({ ...common, ...db.select().from(this.table).where(eq(this.table.id, id)).get() } as Whole<S, T>)
  }

  /** The record, which must stand at one of the stations and be in the caller's hands there. */
  held({ db, caller }: Acting, id: string, at: S | S[]): Whole<S, T> {
    const record = this.find(db, id, at)
    const state = record.state as S
    const holder = isOfOne(this.stations[state]) ? this.lastHolder(db, record, state) : record.sqr
    return holder === caller.yhm ? record : refuse()
  }

  /** The record, wherever it stands, whose applicant the caller must be. */
  ownedBy({ db, caller }: Acting, id: string): Whole<S, T> {
    const record = this.get(db, id)
    return record && this.applicantOf(db, record) === caller.yhm ? record : refuse()
  }

  /** Whether the record is the caller's own, or he has or had a turn with it. */
  involves({ db, caller }: Acting, id: string): boolean {
    const record = this.get(db, id)
    const his = and(eq(turns.record, id), eq(turns.yhm, caller.yhm))
    return !!record && (record.sqr === caller.yhm || !!db.select().from(turns).where(his).get())
  }

  /** Whose turn it is at a station, or was last. */
  lastHolder(db: Database, { id }: { id: string }, station: S): string | undefined {
    const there = and(eq(turns.record, id), eq(turns.station, station))
    return db.select({ yhm: turns.yhm }).from(turns).where(there).orderBy(desc(turns.id)).get()?.yhm
  }

  /** Column: name of the person at a station, or the text for a station that the record has not come to. */
  person(station: S | S[], nobody = ''): SQL<string> {
    return this.ofTurn(station, sql`(select xm from ${users} person where person.yhm = ${turns.yhm})`, nobody)
  }

  /** Column: his id, "0" for nobody. */
  personId(station: S | S[]): SQL<string> {
    return this.ofTurn(station, sql`cast(${turns.yhm} as text)`, '0')
  }

  /** Column: how the decision at a station stands. */
  status(station: S | S[], nobody = ''): SQL<string> {
    const text = sql`case ${turns.outcome}
      when 'passed' then '已通过' when 'handed' then '已通过' when 'returned' then '已退回' when 'withdrawn' then '已撤回'
      when 'left' then '已离职' else '待审批' end`
    return this.ofTurn(station, text, nobody)
  }

  /** Column: when the turn at a station ended, or the empty text. */
  doneAt(station: S | S[]): SQL<string> {
    return this.ofTurn(station, sql`${turns.done}`, '')
  }

  /** Condition: nobody returned the record; a detour took it to its person, and `thyj` is the office's word to him. */
  isOnDetour(): SQL {
    const ofOne = (Object.keys(this.stations) as S[]).filter((station) => isOfOne(this.stations[station]))
    const ended = and(eq(turns.record, records.id), ne(turns.outcome, 'handed'))
    const last = sql`(select ${turns.outcome} from ${turns} where ${ended} order by ${turns.id} desc limit 1)`
    return sql`iif(${records.thyj} = '', 0, ${inArray(records.state, ofOne)} and ${last} in ('left', 'recalled'))`
  }

  /** Column: the advice with which the record was returned, or the empty text. */
  advice(): SQL<string> {
    return sql`iif(${this.isOnDetour()}, '', ${records.thyj})`
  }

  /** Column: a value that follows from where the record stands. */
  byState<V extends string>(values: Partial<Record<S, V>>, otherwise: V): SQL<V> {
    const cases = Object.entries(values).map(([state, value]) => sql`when ${state} then ${value}`)
    return sql`case ${records.state} ${sql.join(cases, sql` `)} else ${otherwise} end`
  }

  /** Drafts and what he has withdrawn wait for nobody, and count among what he has filed. */
  private hasTooMany(db: Database, yhm: string): boolean {
    const waiting = (Object.keys(this.stations) as S[]).filter(
      (at) => ![undefined, 'see'].includes(this.stations[at].duty),
    )
    const monthAgo = timestamp(new Date(Date.now() - 30 * 86_400_000))
    return [inArray(records.state, waiting), gte(records.filed, monthAgo)].some((condition) => {
      const his = and(eq(records.sqr, yhm), eq(records.kind, this.kind), condition)
      return db.select({ all: count() }).from(records).where(his).get()!.all >= mostRecords
    })
  }

  private walk(call: Acting, id: string, way: Way<S, Whole<S, T>>, outcome: Outcome) {
    const record = this.take(call, id, way.from, outcome)
    this.move(call, { ...record, thyj: '' }, way.to, nextOf(way, record))
    return record
  }

  private take(call: Acting, id: string, from: S | S[], outcome: Outcome) {
    const record = this.held(call, id, from)
    this.endTurns(call.db, id, outcome)
    return record
  }

  private find(db: Database, id: string, at: S | S[]) {
    const record = this.get(db, id)
    return record && listOf(at).includes(record.state as S) ? record : refuse()
  }

  private applicantOf(db: Database, record: Whole<S, T>): string {
    return this.successor?.(db, record) ?? record.sqr
  }

  private fallbackOf(record: Whole<S, T>): S {
    return typeof this.fallback === 'function' ? this.fallback(record) : this.fallback
  }

  /** Who had the record at the station, or his successor, or else a colleague, and is still there. */
  private carriesOn(db: Database, record: Whole<S, T>, station: S): string | undefined {
    const { anyHolder, duty, lx, personOf = station } = this.stations[station]
    const first = this.successor?.(db, record, station) ?? this.lastHolder(db, record, personOf)
    const colleagues = anyHolder ? holdersOf(db, columnOf(lx!)!).map(({ yhm }) => yhm) : []
    return [first, ...colleagues].find((yhm) => yhm && isPresent(db, yhm) && (duty === 'do' || yhm !== record.sqr))
  }

  private move({ db, caller }: Acting, record: Whole<S, T>, to: S, next?: string, says?: string) {
    const { id, round, thyj } = record
    const sqr = isOfApplicant(this.stations[to]) ? this.applicantOf(db, record) : record.sqr
    db.update(records).set({ sqr, state: to, round, thyj, moved: timestamp() }).where(eq(records.id, id)).run()
    this.giveTurn(db, { ...record, sqr }, to, next, caller.yhm, says)
  }

  private giveTurn(db: Database, record: Common, to: S, next = '', by: string, says = this.stations[to].says) {
    const { duty, lx } = this.stations[to]
    // Nobody needs news of what he did himself.
    if (!duty || !lx || (duty === 'see' && by === record.sqr)) return
    const yhm = isOfApplicant({ duty }) ? record.sqr : next
    if (isOfOne({ duty }) && !isPresent(db, yhm)) refuse()
    if (duty === 'decide' && yhm === record.sqr) refuse()
    db.insert(turns).values({ record: record.id, round: record.round, station: to, lx, yhm, since: timestamp() }).run()
    if (yhm === by) return
    const about = says ?? db.select({ xm: users.xm }).from(users).where(eq(users.yhm, record.sqr)).get()!.xm
    db.insert(messages)
      .values({ yhm, nr: `${titleOf(lx)}：${about}` })
      .run()
  }

  private endTurns(db: Database, id: string, outcome: Outcome) {
    const open = and(eq(turns.record, id), isNull(turns.outcome))
    return db.update(turns).set({ outcome, done: timestamp() }).where(open).returning({ shown: turns.shown }).all()
  }

  /** A value of the last turn at a station since the record was last sent. */
  private ofTurn(station: S | S[], value: SQL, nobody: string): SQL<string> {
    const ofRound = and(eq(turns.record, records.id), eq(turns.round, records.round))
    const there = and(ofRound, inArray(turns.station, listOf(station)))
    return sql`coalesce((select ${value} from ${turns} where ${there} order by ${turns.id} desc limit 1), ${nobody})`
  }
}

/** An operation that moves a record. Any employee may call it: the road knows whose turn it is. */
export function step<Fields>(log: string, move: (fields: Fields, call: Call) => unknown) {
  const write = (fields: Fields, call: Call) => {
    move(fields, call)
    return 'cg' as const
  }
  return { may: 'staff' as const, log, write }
}

/** The step that files a record, where its screen is for the holders of a column only. */
export function firstStep<Fields>(log: string, column: number, file: (fields: Fields, call: Call) => unknown) {
  return { ...step(log, file), may: { column } }
}

/** A step whose form names the caller by his id. */
export function ownStep<Fields>(log: string, move: (fields: Fields, call: Call) => unknown) {
  return { ...step(log, move), may: { user: 'yhm' } as const }
}

/** Takes every record that waits for somebody who has left the company to the nearest person who can carry on. */
export function returnLeftBehind(office: Office) {
  const { db } = office
  const departed = db.select({ yhm: users.yhm }).from(users).where(lte(users.lgrq, today()))
  const waiting = db
    .select({ id: records.id, kind: records.kind })
    .from(turns)
    .innerJoin(records, eq(records.id, turns.record))
    .where(and(inArray(turns.yhm, departed), isNull(turns.outcome)))
    .all()
  for (const { id, kind } of waiting) {
    const road = roads.get(kind)
    const detour = road?.detour(db, id)
    if (detour) office.record(theOffice, '转交离职人员的待办', { id }, () => road!.takeDetour(db, id, detour))
  }
}

const isOfOne = ({ duty }: Station) => duty === 'decide' || duty === 'do'
const isOfApplicant = ({ duty }: Station) => duty === 'answer' || duty === 'see'

export const listOf = <V extends string>(values: V | V[]): V[] => (Array.isArray(values) ? values : [values])

const nextOf = <R>({ next }: Way<string, R>, record: R) => (typeof next === 'function' ? next(record) : next)
