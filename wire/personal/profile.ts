import { ipdk } from '../admin/staff'
import { asks, key } from '../operation'
import type { Details } from './details'

/** Who an employee is and how he is reached. */
export interface ShortProfile extends Pick<Details, 'sjh' | 'yjlxr' | 'yjdh'> {
  yhm: string
  xm: string
  xb: string
  /** Staff number */
  yggh: string
  /** Main unit, the post there, and the other posts as one text */
  bmmc: string
  gwmc: string
  fgwmcstr: string
  /** Address of the portrait, or the empty text */
  ygzp: string
}

/** An employee's whole record. */
export interface StaffProfile extends ShortProfile, Details {
  sfkq: string
  /** Dates of entry and of confirmation after probation */
  rzsj: string
  zzrq: string
  /** Remark, with "#123000#" for each line break */
  bz: string
}

export const isWhole = (profile: ShortProfile): profile is StaffProfile => 'sfzh' in profile

/** A certificate that an employee holds. */
export interface CertificateRow {
  /** Its key in the catalogue */
  zsid: string
  yhm: string
  zsmc: string
  riqi: string
}

/** A post that an employee holds or has held. */
export interface PostHistoryRow {
  id: string
  yhm: string
  /** Names of the unit and of the post */
  gwbmmc: string
  gwmc: string
  /** First and last day; the empty text while he holds it */
  ksrq: string
  jsrq: string
}

export interface CustomerProfile {
  khbh: string
  xm: string
  /** Name of his category */
  jbmc: string
  dlm: string
}

/** Reading personal records, a part of the operations on accounts. Each answers one record, or none. */
export const profiles = {
  /** The whole record for who may read the employee's file, the short one for who only finds him */
  ygcxalluni: asks({ ipdk, yhm: key }).gives<(StaffProfile | ShortProfile)[]>(),
  ygcxunikh: asks({ yhm: key }).gives<CustomerProfile[]>(),
}

/** The certificates in an employee's record, a part of the operations on certificates. */
export const heldCertificates = {
  cxbyyhm: asks({ yhm: key }).gives<CertificateRow[]>(),
}

/** An employee's posts, the earliest first: a part of the operations on posts. */
export const heldPosts = {
  yhmjlgwcx: asks({ yhm: key }).gives<PostHistoryRow[]>(),
}
