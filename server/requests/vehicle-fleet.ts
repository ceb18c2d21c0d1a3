/*
 * Keeps the cars and drivers that bookings draw on. Cars are a catalogue with an explanation and a
 * service state added; drivers are a list of staff that is set as a whole. The fleet operations
 * change both, and the car list and the present drivers are also read when a booking looks for
 * what is free.
 */
import { asc, eq, notInArray } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { type clglx, type DriverRow, otherState } from '../../wire/requests/vehicles'
import { catalogue } from '../families/catalogues/catalogue'
import { presentStaff } from '../families/people/staff-keys'
import { inMainUnit } from '../families/people/staff-rows'
import { staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { present } from '../office/people'
import { users } from '../office/schema'
import { cars, drivers } from './vehicles.schema'

/**
 * Cars and drivers are guarded by separate columns, so one person may keep the first without the
 * second.
 */
const keepsCars = { column: Column.carSettings }
const keepsDrivers = { column: Column.driverSettings }

/**
 * Only sm is added to what the catalogue takes from the form; the state zt is changed through
 * clszzt.
 */
export const carList = catalogue(cars, { name: '车辆', ...keepsCars, more: ({ sm }: { sm: string }) => ({ sm }) })

/** The drivers who have not left the company, in the order in which they were set. */
export function presentDrivers(db: Database): (DriverRow & { bmmc: string })[] {
  // Inner joins drop a driver without a main unit, and present() hides one who has left although
  // his row remains.
  return db
    .select({ yhm: drivers.yhm, xm: users.xm, bmmc: units.bmmc, zt: drivers.zt })
    .from(drivers)
    .innerJoin(users, eq(users.yhm, drivers.yhm))
    .innerJoin(staffUnits, inMainUnit)
    .innerJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(present())
    .orderBy(asc(drivers.sx))
    .all()
}

/** How the cars and the drivers are kept. */
export const fleet = {
  cx: { may: 'staff', read: (_, { db }) => carList.rows(db) },
  add: carList.add,
  update: carList.update,
  delete: carList.remove,
  clszzt: {
    may: keepsCars,
    log: '设置车辆状态',
    // A given zt is set as it is, so sending it twice changes nothing more. Without zt the state
    // switches to the other one.
    write({ id, zt }, { db }) {
      const it = eq(cars.ggid, id)
      const car = db.select().from(cars).where(it).get() ?? refuse()
      db.update(cars)
        .set({ zt: zt ?? otherState(car.zt) })
        .where(it)
        .run()
      return 'cg'
    },
  },

  getcljsy: { may: keepsDrivers, read: (_, { db }) => presentDrivers(db) },
  jsycx: { may: keepsDrivers, read: (_, { db }) => presentDrivers(db) },
  setcljsy: {
    may: keepsDrivers,
    log: '设置驾驶员',
    write({ yhmstr }, { db }) {
      // The order of the names becomes sx, counted from 0. An empty text removes all drivers.
      const people = presentStaff(db, yhmstr)
      db.delete(drivers).where(notInArray(drivers.yhm, people)).run()
      // Who stays a driver keeps his state.
      for (const [sx, yhm] of people.entries()) {
        // New drivers start with the column default 可用; for existing ones only sx is written.
        db.insert(drivers).values({ yhm, sx }).onConflictDoUpdate({ target: drivers.yhm, set: { sx } }).run()
      }
      return 'cg'
    },
  },
  jsyszzt: {
    may: keepsDrivers,
    log: '设置驾驶员状态',
    write({ yhm, zt }, { db }) {
      const he = eq(drivers.yhm, yhm)
      // An unknown driver is refused before the update, which would otherwise match no row and
      // still answer cg.
      const driver = db.select().from(drivers).where(he).get() ?? refuse()
      db.update(drivers)
        .set({ zt: zt ?? otherState(driver.zt) })
        .where(he)
        .run()
      return 'cg'
    },
  },
} satisfies Partial<Answered<typeof clglx>>
