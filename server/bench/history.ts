import { sql } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { columnRights } from '../admin/schema'
import { turns } from '../families/schema'
import type { Database } from '../office/database'
import type { Office } from '../office/office'
import { hashPassword } from '../office/passwords'
import { users } from '../office/schema'
import { chineseDate, today } from '../office/time'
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

export const requestsOfKind = 20_000
const days = 730
/** The newest requests of a kind still wait, three for each approver. */
const decided = requestsOfKind - 3 * approvers.length

/** Fills an empty office with a large group that has asked for leave and overtime for two years. */
export async function fillHistory(office: Office) {
  const mm = await hashPassword(password)
  const requests = Array.from({ length: requestsOfKind }, (_, index) => requestOf(index))
  const leave = { qjlx: '事假', qjts: '1', qjxs: '0', qjsm: '回家探望父母，工作已经交接', bjfj: '' } as const
  const overtime = { jbxs: '3', jbsm: '月底对账，准备报表', zpfj: '', jbyhmstr: '10001', jbrxmstr: '王伟' }
  office.record(people[0], '建立测试集团', {}, () => {
    const insert = inserterFor(office.db)
    insert(users, people.map((person) => ({ ...person, mm })))
    insert(columnRights, ['1106', '1109'].map((lmid) => ({ yhm: people[0].yhm, lmid })))
    insert(leaveRequests, requests.map((request) => ({ ...request, ...leave })))
    insert(overtimeRequests, requests.map((request) => ({ ...request, ...overtime })))
    insert(turns, requests.flatMap((request) => [...turnsOf(request, 'qj'), ...turnsOf(request, 'jb')]))
  })
}

/** Inserts rows that all have the same columns, much faster than one statement for all would. */
function inserterFor(db: Database) {
  return <T extends SQLiteTable>(table: T, rows: T['$inferInsert'][]) => {
    const values = Object.fromEntries(Object.keys(rows[0]).map((name) => [name, sql.placeholder(name)]))
    const statement = db.insert(table).values(values as T['$inferInsert']).prepare()
    for (const row of rows) statement.run(row)
  }
}

/** What leave and overtime have in common */
function requestOf(index: number) {
  const at = new Date()
  at.setDate(at.getDate() - Math.floor(days * (1 - index / requestsOfKind)))
  const state = index >= decided ? 'pending' : index % 20 ? 'passed' : 'returned'
  return {
    id: String(index + 1),
    sqr: people[(index * 37) % people.length].yhm,
    riqi: today(at).slice(0, 7),
    ksrq: `${chineseDate(at)} 08:30`,
    jsrq: `${chineseDate(at)} 17:30`,
    state: state as 'pending' | 'passed' | 'returned',
    thyj: state === 'returned' ? '请补充说明' : '',
  }
}

/** The request's road: to an approver, and back to the applicant. */
function turnsOf(request: ReturnType<typeof requestOf>, kind: 'qj' | 'jb'): (typeof turns.$inferInsert)[] {
  const { id, sqr, riqi, state } = request
  const since = `${riqi}-01 08:00:00`
  const decision = { lx: `${kind}sp`, request: id, yhm: approvers[Number(id) % approvers.length].yhm, since }
  if (state === 'pending') return [{ ...decision, outcome: null, done: null }]
  return [
    { ...decision, outcome: state, done: since },
    { lx: `${kind}xx`, request: id, yhm: sqr, since, outcome: 'seen', done: since },
  ]
}
