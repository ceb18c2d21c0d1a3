import { sql } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Database } from '../office/database'
import type { Office } from '../office/office'
import { hashPassword } from '../office/passwords'
import { columnRights, records, turns, users } from '../office/schema'
import { chineseDate, timestamp } from '../office/time'
import { leaveRequests, overtimeRequests } from '../requests/schema'

/** The employees. The first ones decide on everybody's requests, and the very first may query them all. */
export const people = Array.from({ length: 4000 }, (_, index) => ({
  yhm: String(10_001 + index),
  dlm: `yg${index}`,
  xm: '王李张刘陈杨黄赵吴周'[index % 10] + '伟芳娜敏静强磊洋艳勇'[Math.floor(index / 10) % 10],
  yhlx: 'yg' as const,
}))
export const approvers = people.slice(0, 200)
export const password = 'muhe2026'

export const requestsOfKind = 250_000
const days = 3650
/** The newest requests of a kind still wait, three for each approver. */
const decided = requestsOfKind - 3 * approvers.length

/** Fills an empty office with a large group that has asked for leave and overtime for ten years. */
export async function fillHistory(office: Office) {
  const mm = await hashPassword(password)
  const leave = { qjlx: '事假', qjts: '1', qjxs: '0', qjsm: '回家探望父母，工作已经交接' } as const
  const overtime = { jbxs: '3', jbsm: '月底对账，准备报表', jbyhmstr: '10001', jbrxmstr: '王伟' }
  const requests = Array.from({ length: 2 * requestsOfKind }, (_, index) => requestOf(index))
  const spansOf = (kind: string) => requests.filter(({ record }) => record.kind === kind).map(({ span }) => span)
  office.record(people[0], '建立测试集团', {}, () => {
    const insert = inserterFor(office.db)
    insert(users, people.map((person) => ({ ...person, mm })))
    insert(columnRights, ['1106', '1109'].map((lmid) => ({ yhm: people[0].yhm, lmid })))
    insert(records, requests.map(({ record }) => record))
    insert(leaveRequests, spansOf('leave').map((span) => ({ ...span, ...leave })))
    insert(overtimeRequests, spansOf('overtime').map((span) => ({ ...span, ...overtime })))
    insert(turns, requests.flatMap((request) => request.turns))
  })
}

/** Inserts rows that all have the same columns, much faster than one statement for all would. */
export function inserterFor(db: Database) {
  return <T extends SQLiteTable>(table: T, rows: T['$inferInsert'][]) => {
    const values = Object.fromEntries(Object.keys(rows[0]).map((name) => [name, sql.placeholder(name)]))
    const statement = db.insert(table).values(values as T['$inferInsert']).prepare()
    for (const row of rows) statement.run(row)
  }
}

const kinds = [
  { kind: 'leave', station: 'approval', sp: 'qjsp', xx: 'qjxx' },
  { kind: 'overtime', station: 'leader', sp: 'jbsp', xx: 'jbxx' },
]

/** Leave and overtime take turns. Each went to an approver, and all but the newest came back. */
function requestOf(index: number) {
  const { kind, station, sp, xx } = kinds[index % 2]
  const ofKind = Math.floor(index / 2)
  const at = new Date()
  at.setDate(at.getDate() - Math.floor(days * (1 - ofKind / requestsOfKind)))
  const since = timestamp(at)
  const id = String(index + 1)
  const sqr = people[(ofKind * 37) % people.length].yhm
  const outcome = ofKind >= decided ? null : ofKind % 21 ? ('passed' as const) : ('returned' as const)
  const turn = { record: id, round: 0, since, shown: since, done: outcome && since }
  const decision = { ...turn, station, lx: sp, yhm: approvers[ofKind % approvers.length].yhm, outcome }
  return {
    record: { id, kind, sqr, riqi: since.slice(0, 7), state: outcome ?? station, filed: since, moved: since },
    span: { id, ksrq: `${chineseDate(at)} 08:30`, jsrq: `${chineseDate(at)} 17:30` },
    turns: outcome ? [decision, { ...turn, station: outcome, lx: xx, yhm: sqr, outcome: 'seen' as const }] : [decision],
  }
}
