import type { StaffOption } from '../admin/staff'
import { asks, day, key } from '../operation'
import type { LeaveRequest } from '../requests/leave'

export interface MissingRow extends StaffOption {
  /** How many clock-ins of the day are missing */
  countx: number
  /** 1 when he has made others */
  dkbz: 0 | 1
}

/** A clock-in that was late, or made in the field. */
export interface NotedRow extends StaffOption {
  id: string
  gzsx: string
  qtgz: string
  /** "08:31" */
  sj: string
}

/** How everybody clocked in on a day. */
export const board = {
  /** The keys of all clock-ins, which the board only counts */
  qbdkcx: asks({ riqi: day }).gives<number[]>(),
  wdkcx: asks({ riqi: day }).gives<MissingRow[]>(),
  cddkcx: asks({ riqi: day }).gives<NotedRow[]>(),
  /** Without their notes, which the board doesn't show */
  qtdkcx: asks({ riqi: day }).gives<Omit<NotedRow, 'qtgz'>[]>(),
  /** The clock-ins and the leave of somebody who missed one */
  ydkcx: asks({ riqi: day, yhm: key }).gives<Pick<NotedRow, 'gzsx' | 'sj'>[]>(),
  wdkqjcx: asks({ riqi: day, yhm: key }).gives<Pick<LeaveRequest, 'qjlx' | 'ksrq' | 'jsrq'>[]>(),
}
