import { ipdk, type StaffRow } from '../admin/staff'
import { actor, asks, type Field, key, optional, type Outcome, remark, wholeNumber } from '../operation'
import { type Detail, detailFields, type Details, recordDate } from './details'
import type { CertificateRow, StaffProfile } from './profile'

/** An employee's record as he reads it himself, with what became of his last submission. */
export interface OwnProfile extends StaffProfile {
  /** "1" while a submission waits for review */
  sfxg: '0' | '1'
  /** "0" nothing to report, "1" passed, "2" returned */
  sfsp: '0' | '1' | '2'
  /** When it was submitted, and when reviewed */
  xgtjrq: string
  shtjrq: string
  /** Return advice */
  shyj: string
  /** What was returned, for him to correct */
  returned?: { details: Details; certificates: CertificateRow[] }
}

/** The record in force, and beside each detail the submitted one: `csrq` and `csrq1`. */
export type Submission = StaffProfile & {
  [D in Detail as `${D}1`]: string
} & {
  /** The certificates in force */
  held: CertificateRow[]
  xgtjrq: string
  /** Tells an employee's submissions apart. */
  round: number
}

type Held = Pick<CertificateRow, 'zsid' | 'riqi'>

/** Certificates as a form sends them: "3-2020年03月09日,5-2021年07月01日". */
export const zsstrOf = (held: Held[]) => held.map(({ zsid, riqi }) => `${zsid}-${riqi}`).join(',')

export function certificatesIn(zsstr: string): Held[] {
  return (zsstr ? zsstr.split(',') : []).map((pair) => {
    const [zsid, ...date] = pair.split('-')
    return { zsid, riqi: date.join('-') }
  })
}

const certificateList: Field = {
  accepts: (zsstr) => certificatesIn(zsstr).every(({ zsid, riqi }) => key.accepts(zsid) && recordDate.accepts(riqi)),
}

/** With `round`, a decision holds for that submission alone. */
const decision = { dlyhm: actor, yhm: key, round: optional(wholeNumber) }

/** Employees submit their details, and HR passes or returns them: a part of the operations on accounts. */
export const submissions = {
  ygcxuni: asks({ ipdk, yhm: key }).gives<OwnProfile[]>(),
  grxxupdate: asks({ yhm: key, ...detailFields, zsstr: certificateList }).gives<Outcome>(),
  /** Whose submissions wait, the longest waiting first */
  dspygcx: asks({ ipdk }).gives<(StaffRow & { xgtjrq: string })[]>(),
  /** The employee's submission, while it waits */
  dspygcxyhm: asks({ yhm: key }).gives<Submission[]>(),
  sptg: asks(decision).gives<Outcome>(),
  spbtg: asks({ ...decision, yj: remark }).gives<Outcome>(),
}

/** The certificates of a submission that waits, a part of the operations on certificates. */
export const certificatesInReview = {
  cxbyyhmsp: asks({ yhm: key }).gives<CertificateRow[]>(),
  /** "xd" when they equal those in force */
  zspdxd: asks({ yhm: key }).gives<'xd' | 'bxd'>(),
}
