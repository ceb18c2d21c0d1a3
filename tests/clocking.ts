import { vi } from 'vitest'
import { samplePositions } from '../server/sample/attendance'
import type { clockIns } from '../wire/attendance/clock-ins'
import type { explanations } from '../wire/attendance/explanations'
import type { Point } from '../wire/attendance/places'
import type { Slot } from '../wire/attendance/times'
import type { Sent } from '../wire/operation'
import type { Client } from './office'

export const [headOffice] = samplePositions

/** The point so many metres north and east of the head office */
export function fromOffice(north: number, east = 0): Point {
  const [jd, wd] = [Number(headOffice.jd) + east / 96_060, Number(headOffice.wd) + north / 111_195]
  return { jd: jd.toFixed(6), wd: wd.toFixed(6) }
}

/** Stops the office's clock at "2026-03-09 08:30:00". The sample works 08:30 to 12:00 and 13:30 to 17:30. */
export const setClock = (time: string) => void vi.setSystemTime(new Date(time))

/** Clocks in at the head office. */
export function clockIn(who: Client, lx: Slot, changes: Partial<Sent<typeof clockIns.add>> = {}) {
  const { mc: wz, dz, jd, wd } = headOffice
  const form = { yhm: who.yhm, lx, wz, dz, dzjd: jd, dzwd: wd, jd, wd, gzsx: '上班', qtgz: '上班' } as const
  return who.call('rs/kqqdx', 'add', { ...form, ...changes })
}

/** Explains a missed morning of a day to an approver. */
export function explain(who: Client, to: Client, day: string, changes: Partial<Sent<typeof explanations.bqtj>> = {}) {
  const form = { ksrq: day, jsrq: day, lx: '上班补签', lx1: '上班补签', sm: '忘记打卡', bjfj: '' } as const
  return who.call('rs/kqqdx', 'bqtj', { ...form, sqr: who.key, splx: '0', splxmc: '', spr: to.yhm, ...changes })
}
