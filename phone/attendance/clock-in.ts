import type { ClockInRefusal, clockIns } from '../../wire/attendance/clock-ins'
import type { Place, Point } from '../../wire/attendance/places'
import type { Sent } from '../../wire/operation'
import { call } from '../app/backend'
import { login } from '../app/login-state'
import type { Refusals } from '../families/outcome'
import { message } from '../platform/feedback'

const refusals: Refusals = {
  sb: '打卡失败',
  ydk: '已打卡，请返回刷新。',
  fkqr: '打卡失败：今天不是考勤日',
  wks: '打卡失败：打卡时间未到',
  yjs: '打卡失败：打卡时间已过',
  fww: '打卡失败：位置不在范围内',
} satisfies Record<ClockInRefusal, string>

type Work = Pick<Sent<typeof clockIns.add>, 'lx' | 'gzsx' | 'qtgz'>

/** Clocks in at a place, from where the phone is; true when the office has stored it. Else the user is told why not. */
export async function clockIn(work: Work, place: Place, { jd, wd }: Point): Promise<boolean> {
  const where = { wz: place.mc, dz: place.dz, dzjd: place.jd, dzwd: place.wd, jd, wd }
  const refusal = refusals[await call('rs/kqqdx', 'add', { yhm: login.g_yhm, ...work, ...where })]
  if (refusal) message(refusal, 3000)
  return !refusal
}
