/*
 * Lays ten years of requests over a group of 5,000: half a million, leave and overtime by turns,
 * each with a record, a span of time and one or two turns. requestOf derives everything about a
 * request from its index, and fillHistory then sorts the parts into their tables within one
 * transaction. Age falls as the index grows, so higher ids are newer, and the last 600 of each
 * kind still wait.
 */
import { leaveRequests } from '../families/road/leave.schema'
import type { Office } from '../office/office'
import { records, turns } from '../office/schema'
import { chineseDate, timestamp } from '../office/time'
import { overtimeRequests } from '../requests/schema'
import { employeeAt, fillGroup, inserterFor } from './group'

/**
 * The same index gives the same employee as in fillGroup, so these numbers match the users that it
 * writes.
 */
export const people = Array.from({ length: 5000 }, (_, index) => employeeAt(index))
/** They decide on everybody's requests. */
export const approvers = people.slice(0, 200)

export const requestsOfKind = 250_000
const days = 3650
/** The newest requests of a kind still wait, three for each approver. */
const decided = requestsOfKind - 3 * approvers.length

/** Fills an empty office with a large group that has asked for leave and overtime for ten years. */
export async function fillHistory(office: Office) {
  await fillGroup(office, people.length)
  const leave = { qjlx: '事假', qjts: '1', qjxs: '0', qjsm: '回家探望父母，工作已经交接' } as const
  const overtime = { jbxs: '3', jbsm: '月底对账，准备报表', jbyhmstr: '10001', jbrxmstr: '王伟' }
  const requests = Array.from({ length: 2 * requestsOfKind }, (_, index) => requestOf(index))
  const spansOf = (kind: string) => requests.filter(({ record }) => record.kind === kind).map(({ span }) => span)
  office.db.transaction(() => {
    const insert = inserterFor(office.db)
    insert(
      records,
      requests.map(({ record }) => record),
    )
    insert(
      leaveRequests,
      spansOf('leave').map((span) => ({ ...span, ...leave })),
    )
    insert(
      overtimeRequests,
      spansOf('overtime').map((span) => ({ ...span, ...overtime })),
    )
    insert(
      turns,
      requests.flatMap((request) => request.turns),
    )
  })
}

/**
 * What differs between the kinds: the station where a request waits, the lx of the approver's turn
 * (sp) and that of the applicant's turn afterwards (xx).
 */
const kinds = [
  { kind: 'leave', station: 'approval', sp: 'qjsp', xx: 'qjxx' },
  { kind: 'overtime', station: 'leader', sp: 'jbsp', xx: 'jbxx' },
]

/** Leave and overtime take turns. Each went to an approver, and all but the newest came back. */
function requestOf(index: number) {
  const { kind, station, sp, xx } = kinds[index % 2]
  // Indexes 0 and 1 are the first of each kind, 2 and 3 the second, and so on.
  const ofKind = Math.floor(index / 2)
  const at = new Date()
  // The first of a kind is 3650 days old, number 125,000 is 1825 days old, and the last comes out
  // at less than a day, which is rounded down to today.
  at.setDate(at.getDate() - Math.floor(days * (1 - ofKind / requestsOfKind)))
  const since = timestamp(at)
  const id = String(index + 1)
  // 37 and 5,000 share no factor, so everybody has applied once before anyone applies again.
  const sqr = people[(ofKind * 37) % people.length].yhm
  // Numbers 0, 21, 42 … are returned and the others passed, up to 249,399. From 249,400 on there
  // is no outcome, and done below stays null with it.
  const outcome = ofKind >= decided ? null : ofKind % 21 ? ('passed' as const) : ('returned' as const)
  const turn = { record: id, round: 0, since, shown: since, done: outcome && since }
  const decision = { ...turn, station, lx: sp, yhm: approvers[ofKind % approvers.length].yhm, outcome }
  return {
    record: { id, kind, sqr, riqi: since.slice(0, 7), state: outcome ?? station, filed: since, moved: since },
    span: { id, ksrq: `${chineseDate(at)} 08:30`, jsrq: `${chineseDate(at)} 17:30` },
    turns: outcome ? [decision, { ...turn, station: outcome, lx: xx, yhm: sqr, outcome: 'seen' as const }] : [decision],
  }
}
