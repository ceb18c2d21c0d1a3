import { longestName } from '../admin/catalogue'
import { asks, day, key, oneOf, optional, remark, upTo } from '../operation'
import { address, latitude, longitude, type Point } from './places'
import { type Slot, slots, type WorkTimes } from './times'

/** The work item of a clock-in at a common position, and those of one in the field */
export const officeWork = { sw: '上班', zw: '上班', xw: '下班' } as const
export const fieldWork = ['其它', '公出'] as const

/** A clock-in, with the point at which the phone was. */
export interface SignInRecord extends Point {
  lx: Slot
  /** "2026-03-09 07:58:12" */
  rqsjstr: string
  /** Name and address of the place */
  wz: string
  dz: string
  /** Work item */
  gzsx: string
  /** Note; that of a late clock-in begins with "迟到-" */
  qtgz: string
}

/** The slot is signed already; it is no attendance day; the slot has not opened, or is over; the place is too far. */
export type ClockInRefusal = 'sb' | 'ydk' | 'fkqr' | 'wks' | 'yjs' | 'fww'

export const clockIns = {
  /** The office's time of day, "07:58:12"; with `rq` its day stands before it, as in `rqsjstr`. */
  gettime: asks({ rq: optional(oneOf('1')) }).gives<string>(),
  /** One row: the times that hold for the user */
  getuserbyyhm: asks({ yhm: key }).gives<WorkTimes[]>(),
  /** His clock-ins of today, and of any day */
  getkqbyyhm: asks({ yhm: key }).gives<SignInRecord[]>(),
  getkqbyyhmriqi: asks({ yhm: key, riqi: day }).gives<SignInRecord[]>(),
  /** Answers the `rqsjstr` of the stored clock-in. */
  add: asks({
    yhm: key,
    lx: oneOf(...slots),
    /** The place, and where the phone is */
    wz: upTo(longestName),
    dz: address,
    dzjd: longitude,
    dzwd: latitude,
    jd: longitude,
    wd: latitude,
    gzsx: oneOf('上班', '下班', ...fieldWork),
    qtgz: remark,
  }).gives<ClockInRefusal | (string & {})>(),
}
