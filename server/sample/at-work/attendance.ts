import { eq, inArray } from 'drizzle-orm'
import { type Slot, windowOf } from '../../../wire/attendance/times'
import { clockIn, type ClockInForm } from '../../attendance/clock-ins'
import { isAttendanceDay } from '../../attendance/days'
import { timesOf } from '../../attendance/times'
import { staffOptions } from '../../families/people/staff-rows'
import { staff } from '../../families/people/staff.schema'
import type { Database } from '../../office/database'
import { users } from '../../office/schema'
import { timestamp, today } from '../../office/time'
import { samplePositions } from '../attendance'
import { person, sample } from '../organisation'
import { inDays, type Work, type Workplace } from './workplace'

/** The usual time of each clock-in, and by how many minutes a late one is later */
const habits: [lx: Slot, hour: number, minute: number, lateBy: number][] = [
  ['sw', 8, 5, 27],
  ['zw', 13, 2, 31],
  ['xw', 17, 32, 0],
]

const errands = [
  { gzsx: '公出', qtgz: '拜访客户', wz: '远航贸易有限公司', dz: '杭州市滨江区江南大道588号' },
  { gzsx: '其它', qtgz: '办理工商变更', wz: '市民中心', dz: '杭州市上城区解放东路18号' },
] as const

/** The days from today on which somebody is on leave */
const absences = { [person('wangfang').yhm]: [-6, -5], [person('liuyang').yhm]: [0] }

export const attendance: Work = async (place) => {
  const { db } = place.office
  // Whoever looks around wants to clock in, on a Sunday too.
  const hr = place.as('sunlihua')
  const [tj1, day] = [today().slice(0, 7), today().slice(8)]
  const days = (await hr.call('rs/kqqdx', 'getkqts', { tj1 })).map(({ riqixs }) => riqixs.slice(8))
  await hr.call('rs/kqqdx', 'setkqts', { tj1, tj2: [...new Set([...days, day])].join('，') })

  const recent = Array.from({ length: 15 }, (_, index) => index - 14)
  const worked = recent.filter((days) => isAttendanceDay(db, today(inDays(days))))
  db.transaction(() => worked.forEach((days) => clockInAll(db, days)))
  await explain(place, worked.map((days) => today(inDays(days))).reverse())
}

/** A day's clock-ins up to now. No phone can make those of a past day, so they go straight to the office's rules. */
function clockInAll(db: Database, days: number) {
  const obliged = db.select({ yhm: staff.yhm }).from(staff).where(eq(staff.sfkq, '考勤'))
  for (const { yhm } of staffOptions(db, inArray(users.yhm, obliged))) {
    if (absences[yhm]?.includes(days)) continue
    for (const [lx, hour, minute, lateBy] of habits) {
      const luck = (Number(yhm) * 37 + (days + 20) * 53 + hour * 29) % 97
      const at = inDays(days)
      at.setHours(hour, minute + (luck % 24) + (luck > 93 ? lateBy : 0), luck % 60)
      const isOpen = timestamp() < `${today(at)} ${windowOf(timesOf(db, yhm), lx).closes}`
      const isLeftToTry = isOpen && Object.values(sample).some((visitor) => visitor.yhm === yhm)
      if (luck < 2 || at > new Date() || isLeftToTry) continue

      const [{ mc, dz, jd, wd }] = samplePositions
      const form: ClockInForm = { yhm, lx, wz: mc, dz, dzjd: jd, dzwd: wd, jd, wd, gzsx: '上班', qtgz: '' }
      clockIn(db, luck < 6 ? { ...form, ...errands[luck % 2] } : form, at)
    }
  }
}

/** Explanations in every state, for some of the last attendance days. */
async function explain({ as }: Workplace, days: string[]) {
  const manager = as('lizhiqiang')
  const leader = as('gumingyuan')
  const newest = async (approver = manager) => {
    const waiting = await approver.call('rs/kqqdx', 'bqsprwspcx', { yhm: approver.yhm })
    return { id: waiting.at(-1)!.id, dlyhm: approver.key }
  }

  for (const [dlm, day, lx, sm, end] of [
    ['wangfang', 7, '上班补签', '手机没电，到岗后未能打卡', 'passed'],
    ['wangfang', 3, '下班补签', '忘记打卡', 'returned'],
    ['zhangwei', 2, '上班补签+中午补签', '陪同客户考察项目，山区没有信号', 'passed on'],
    ['wangfang', 1, '中午补签', '投委会会议延长，错过打卡', 'waits'],
    ['yuchijiawen', 1, '全天3次补签', '手机送修', 'waits'],
  ] as const) {
    const applicant = as(dlm)
    await applicant.call('rs/kqqdx', 'bqtj', {
      sqr: applicant.key,
      ksrq: days[day],
      jsrq: days[day],
      lx,
      lx1: lx,
      sm,
      splx: '0',
      splxmc: '',
      spr: manager.yhm,
      bjfj: lx === '全天3次补签' ? applicant.store('kqbqfj') : '',
    })
    if (end === 'returned') await manager.call('rs/kqqdx', 'bqspth', { ...(await newest()), yj: '请写明离开的时间' })
    if (end.startsWith('passed')) await manager.call('rs/kqqdx', 'bqsptg1', { ...(await newest()), spr: leader.yhm })
    if (end === 'passed') await leader.call('rs/kqqdx', 'bqsptg', await newest(leader))
  }
}
