import type { Office } from '../../office/office'
import { messages } from '../../office/schema'
import { claimsForExpenses } from './claims'
import { attendance } from './attendance'
import { branchCosts } from './costs'
import { archive, hrLibrary } from './libraries'
import { noticesAndDocuments } from './messages'
import { personalRecords } from './personal'
import { productAccess } from './product-access'
import { productRecords } from './products'
import { workPlans } from './plans'
import { purchasesOfGoods } from './purchases'
import { leaveAndOvertime } from './requests'
import { sealUse, vehicleBookings } from './seals-and-vehicles'
import { type Work, workplace } from './workplace'

const areas: Work[] = [
  branchCosts,
  leaveAndOvertime,
  personalRecords,
  sealUse,
  vehicleBookings,
  claimsForExpenses,
  purchasesOfGoods,
  attendance,
  noticesAndDocuments,
  workPlans,
  productRecords,
  hrLibrary,
  archive,
  productAccess,
]

/** Lets the sample organisation work for a while, so that there are records in every state. */
export async function fillWork(office: Office) {
  const place = workplace(office)
  for (const work of areas) await work(place)
  // Nobody wants all that as news at his first sign-in.
  office.db.delete(messages).run()
}
