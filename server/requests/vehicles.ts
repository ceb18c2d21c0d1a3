import { and, asc, eq, gt, inArray, lt, type SQL, sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { monthOf } from '../../wire/requests/request'
import { type clglx, faultOfBooking } from '../../wire/requests/vehicles'
import { chosen, holdersOf, managersOf } from '../families/people/approvers'
import { listsOf } from '../families/road/lists'
import { Road, step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { nameOf } from '../office/people'
import { holdsColumn } from '../office/rights'
import { records } from '../office/schema'
import { chineseDate } from '../office/time'
import { carList, fleet, presentDrivers } from './vehicle-fleet'
import { cars, vehicleBookings as bookings } from './vehicles.schema'

/** A booking: the approver gives it a car and a driver, who acknowledges the trip. */
const road = new Road(
  'vehicle',
  bookings,
  {
    approver: { duty: 'decide', lx: 'clsp' },
    driver: {
      duty: 'do',
      lx: 'jsyxx',
      left: { approver: '司机已离职，请重新派车', returned: '司机已离职，请重新提交' },
    },
    acknowledged: { duty: 'see', lx: 'clxx', says: '司机已应答' },
    returned: { duty: 'see', lx: 'clxx', says: '已退回' },
  },
  'returned',
)

/** Condition: the booking has its car and driver. It loses them when the driver leaves without having answered. */
const isAllocated = inArray(records.state, ['driver', 'acknowledged'])
const ifAllocated = (name: SQL) => sql<string>`iif(${isAllocated}, ${name}, '')`
const ofCar = (column: typeof cars.mc | typeof cars.sx) =>
  sql`(select ${column} from ${cars} where ggid = ${bookings.cl})`

const lists = listsOf(road, {
  ksrq: bookings.ksrq,
  jsrq: bookings.jsrq,
  sysm: bookings.sysm,
  clyq: bookings.clyq,
  sprxm: road.person('approver'),
  clmc: ifAllocated(ofCar(cars.mc)),
  jsyxm: ifAllocated(nameOf(bookings.sj)),
  thyy: road.advice(),
})

/** Who may be asked for a car: the holders of the approval screen, the applicant's own managers first. */
function approversFor({ db, caller }: Call) {
  const managers = new Set(managersOf(db, caller.yhm).map(({ yhm }) => yhm))
  return holdersOf(db, Column.vehicleApprovers)
    .filter(({ yhm }) => yhm !== caller.yhm)
    .sort((a, b) => Number(managers.has(b.yhm)) - Number(managers.has(a.yhm)))
}

/** A stretch of time. Its ends compare as texts, and a day without a time stands before all times of that day. */
interface Span {
  ksrq: string
  jsrq: string
}

/** Today and the seven days after it: cars are booked so far ahead. */
function comingDays(): Span {
  const after = new Date()
  after.setDate(after.getDate() + 8)
  return { ksrq: chineseDate(), jsrq: chineseDate(after) }
}

/** The trips under way at some moment of the span. One may begin at the very minute at which another ends. */
function tripsDuring(db: Database, { ksrq, jsrq }: Span) {
  return db
    .select({ id: bookings.id, cl: bookings.cl, sj: bookings.sj })
    .from(bookings)
    .crossJoin(records)
    .where(and(gt(bookings.jsrq, ksrq), lt(bookings.ksrq, jsrq), eq(records.id, bookings.id), isAllocated))
    .all()
}

/** The cars and the drivers that are in service, and on no other trip during the booking. */
function freeFor(db: Database, id: string) {
  const others = tripsDuring(db, road.get(db, id) ?? refuse()).filter((trip) => trip.id !== id)
  return {
    cars: carList
      .rows(db)
      .filter(({ ggid, zt }) => zt === '可用' && !others.some(({ cl }) => cl === ggid))
      .map(({ ggid, mc }) => ({ ggid, mc })),
    drivers: presentDrivers(db)
      .filter(({ yhm, zt }) => zt === '可用' && !others.some(({ sj }) => sj === yhm))
      .map(({ yhm, xm }) => ({ yhm, xm })),
  }
}

const isInvolved = ({ id }: { id: string }, call: Call) => road.involves(call, id)

export const vehicles: Answered<typeof clglx> = {
  ...fleet,
  yhmwspcx: lists.own('approver'),
  yhmsptgcx: lists.own('driver'),
  yhmspthcx: lists.own('returned'),
  yhmspydcx: lists.own('acknowledged'),
  sprwspcx: lists.waiting('approver'),
  sprsptgcx: lists.handled('approver', 'passed', 'driver'),
  sprspthcx: lists.handled('approver', 'returned'),
  sprspydcx: lists.handled('approver', 'passed', 'acknowledged'),
  jsywydcx: lists.waiting('driver'),
  jsyyydcx: lists.handled('driver', 'passed'),
  sptgcx: lists.query(Column.vehicleQuery, 'driver', lists.begunIn),
  spydcx: lists.query(Column.vehicleQuery, 'acknowledged', lists.begunIn),

  sprcx: { may: 'staff', read: (_, call) => approversFor(call) },
  clsprcx: { may: isInvolved, read: ({ id }, { db }) => freeFor(db, id).cars },
  jsysprcx: { may: isInvolved, read: ({ id }, { db }) => freeFor(db, id).drivers },
  clsycx7: {
    // Who has lost the column still decides on what waits for him.
    may: (_, { office, db, caller }) =>
      holdsColumn(db, caller.yhm, Column.vehicleApprovers) ||
      office.counts.approvals(caller.yhm).some(({ lx }) => lx === 'clsp'),
    read({ lx }, { db }) {
      const trips = tripsDuring(db, comingDays()).map(({ id }) => id)
      const groups = lx === '1' ? [ofCar(cars.sx), asc(bookings.cl)] : [asc(bookings.sj)]
      return lists.select(db, inArray(records.id, trips), [...groups, asc(bookings.ksrq)])
    },
  },

  clsytj: step('提交车辆申请', (form, call) => {
    const { ksrq, jsrq, sysm, clyq, spr } = form
    if (faultOfBooking(form)) refuse()
    const days = comingDays()
    if (ksrq < days.ksrq || ksrq > days.jsrq) refuse('dy7')
    const next = chosen(approversFor(call), spr)
    road.file(call, { to: 'approver', next, riqi: monthOf(ksrq) }, { ksrq, jsrq, sysm, clyq })
  }),
  // Look and allocation are one transaction: of two approvers who want one car, the second sees the first one's trip.
  sptg: step('分配车辆和司机', ({ id, cl, sj }, call) => {
    const { db } = call
    road.pass(call, id, {
      from: 'approver',
      to: 'driver',
      next() {
        const free = freeFor(db, id)
        if (!free.cars.some(({ ggid }) => ggid === cl)) refuse('clzy')
        return chosen(free.drivers, sj, 'sjzy')
      },
    })
    db.update(bookings).set({ cl, sj }).where(eq(bookings.id, id)).run()
  }),
  spth: step('退回车辆申请', ({ id, yj }, call) => road.sendBack(call, id, { from: 'approver', to: 'returned' }, yj)),
  spydtg: step('应答派车', ({ id }, call) => road.pass(call, id, { from: 'driver', to: 'acknowledged' })),
}
