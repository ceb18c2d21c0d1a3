import { ipdk, type StaffRow } from '../admin/staff'
import { actor, asks, key, oneOf, type Operation, type Outcome, type Received, remark } from '../operation'
import { choices } from './details'

export const sexes = ['全部', '男', '女'] as const
export const levels = ['全部', ...choices.xlcc] as const

/** Parts of a name, a unit, a number, a post, a certificate and a subject; the empty text fits everybody. */
const conditions = {
  xm: remark,
  xb: oneOf(...sexes),
  bm: remark,
  sjh: remark,
  gw: remark,
  xlcc: oneOf(...levels),
  zs: remark,
  zy: remark,
}

export type StaffConditions = Received<Operation<typeof conditions>>

/** Finding colleagues, a part of the operations on accounts. */
export const directory = {
  /** Present employees: of the whole group, and of the user's units */
  ygxxtjcx: asks({ ipdk, ...conditions }).gives<StaffRow[]>(),
  bmygxxtjcx: asks({ ipdk, ...conditions, yhm: key }).gives<StaffRow[]>(),
  /** Who has left or is about to, the latest first */
  lgygcx: asks({ ipdk }).gives<(StaffRow & { lgrq: string })[]>(),
  /** Takes a departure back; that of an administrator only another can: "gl" */
  ygzg: asks({ yhm: key, dlyhm: actor }).gives<Outcome<'gl'>>(),
  /** Whose birthday is today, tomorrow, and in the seven days after today: three texts joined by ";" */
  ygsr: asks({}).gives<string>(),
}
