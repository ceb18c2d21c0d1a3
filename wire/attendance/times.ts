import { actor, asks, key, matching, type Outcome } from '../operation'

/** The three clock-ins of a working day, in their order: morning, noon, end of work */
export const slots = ['sw', 'zw', 'xw'] as const
export type Slot = (typeof slots)[number]

/** The working times that hold where no unit has set any. Such times compare as texts. */
export const defaultTimes = {
  /** Start and end of the morning */
  swsj8: '08:00',
  swsj12: '12:00',
  /** Opening of the noon clock-in */
  zwsj12: '12:40',
  /** Start and end of the afternoon */
  xwsj13: '13:00',
  xwsj17: '17:00',
}
export type WorkTimes = typeof defaultTimes
export const timeNames = Object.keys(defaultTimes) as (keyof WorkTimes)[]

/** The times that hold for a unit: each one its own, else that of the nearest unit above it, else the default. */
export function holdingTimes(...unitsUpward: WorkTimes[]): WorkTimes {
  const times = { ...defaultTimes }
  for (const name of timeNames) times[name] = unitsUpward.find((unit) => unit[name])?.[name] ?? times[name]
  return times
}

/** The minute at which a slot opens, the first at which it is over, and the last that is not late. */
export function windowOf({ swsj8, swsj12, zwsj12, xwsj13, xwsj17 }: WorkTimes, lx: Slot) {
  if (lx === 'sw') return { opens: '00:00', due: swsj8, closes: swsj12 }
  if (lx === 'zw') return { opens: zwsj12, due: xwsj13, closes: xwsj17 }
  return { opens: xwsj17, due: '24:00', closes: '24:00' }
}

/** What is wrong with a unit's times, in the words that its user is told. The server refuses the same. */
export function faultOfTimes(form: WorkTimes): string | undefined {
  const { swsj8, swsj12, zwsj12, xwsj13, xwsj17 } = holdingTimes(form)
  if (swsj12 <= swsj8) return '上午下班时间须晚于上午上班时间'
  if (zwsj12 < swsj12) return '中午开始打卡时间不能早于上午下班时间'
  if (xwsj13 < zwsj12) return '下午上班时间不能早于中午开始打卡时间'
  if (xwsj17 <= xwsj13) return '下午下班时间须晚于下午上班时间'
}

/** A unit with its own times, each empty where it has none, and its category: "0" and the empty text for none. */
export interface UnitTimes extends WorkTimes {
  bmid: string
  bmmc: string
  kqlbid: string
  kqlbmc: string
}

const timeOrNone = matching(/^(([01]\d|2[0-3]):[0-5]\d)?$/)

export const unitTimes = {
  /** The units right below the group */
  ejbmcxuni: asks({}).gives<UnitTimes[]>(),
  updatekqsj: asks({
    bmid: key,
    swsj8: timeOrNone,
    swsj12: timeOrNone,
    zwsj12: timeOrNone,
    xwsj13: timeOrNone,
    xwsj17: timeOrNone,
    kqlbid: key,
    yhm: actor,
  }).gives<Outcome>(),
}
