import { ipdk, type StaffOption } from '../admin/staff'
import { asks, key, matching, oneOf, optional, text } from '../operation'

/** To whom a notice or a document is addressed: the keys chosen in each group, joined by ",". */
export interface RecipientSelection {
  /** "1" for the whole group */
  xzjtstr?: string
  xzyhstr: string
  xzbmstr: string
  xzkhyhstr: string
  xzkhbmstr: string
}

/**
 * What can be chosen. `staff` are employees under each of their units, `employees` the same people once each;
 * `companyUnits` are the branch companies and the departments of companies, `units` those of every kind.
 */
export type GroupName =
  'companies' | 'companyUnits' | 'branchDepartments' | 'units' | 'staff' | 'employees' | 'levels' | 'customers'

interface Audience {
  /** The whole group can be chosen. */
  wholeGroup?: boolean
  /** In the order of the form, each with the field in which it travels */
  groups: [group: GroupName, field: Exclude<keyof RecipientSelection, 'xzjtstr'>][]
}

export type AudienceKind = 'khyg' | 'yg' | 'kh' | 'store'

/** The groups of each kind of audience. One field holds units for one kind and customers for another. */
export const audiences: Record<AudienceKind, Audience> = {
  // Notices of those who keep everybody's
  khyg: {
    groups: [
      ['units', 'xzbmstr'],
      ['staff', 'xzyhstr'],
    ],
  },
  // Notices to the staff, and documents that pass an approver
  yg: {
    wholeGroup: true,
    groups: [
      ['companies', 'xzkhbmstr'],
      ['companyUnits', 'xzkhyhstr'],
      ['branchDepartments', 'xzbmstr'],
      ['staff', 'xzyhstr'],
    ],
  },
  kh: {
    groups: [
      ['levels', 'xzkhbmstr'],
      ['customers', 'xzkhyhstr'],
    ],
  },
  store: {
    groups: [
      ['units', 'xzbmstr'],
      ['employees', 'xzyhstr'],
      ['levels', 'xzkhbmstr'],
      ['customers', 'xzkhyhstr'],
    ],
  },
}

/** The key of an employee under one of his units: "103-1017" */
export const staffKey = (bmid: string, yhm: string) => `${bmid}-${yhm}`

// Neither is a `keyList`, which the operation log would keep: they may name thousands.
const keys = matching(/^([1-9]\d{0,14}(,[1-9]\d{0,14})*)?$/)
export const staffKeys = matching(/^((\d{1,15}-)?[1-9]\d{0,14}(,(\d{1,15}-)?[1-9]\d{0,14})*)?$/)

export const selectionFields = {
  xzjtstr: optional(oneOf<string>('', '0', '1')),
  xzyhstr: staffKeys,
  xzbmstr: keys,
  xzkhyhstr: keys,
  xzkhbmstr: keys,
}

// Wherever a row names a unit that has namesakes, its name is its whole path.

export interface UnitOption {
  bmid: string
  bmmc: string
}

/** A level of customers, or a company */
export interface LevelOption {
  jblb: string
  jbmc: string
}

/** A customer with his level, or a unit with the company above it */
export interface CustomerOption {
  yhm: string
  xm: string
  jbmc: string
}

const search = { gjz: optional(text) }

/** What each group offers: all, or those whose names hold the keyword. */
export const recipientLists = {
  allygbmcx: asks({}).gives<UnitOption[]>(),
  allygbmcxgjz: asks(search).gives<UnitOption[]>(),
  allgscx: asks(search).gives<LevelOption[]>(),
  allfgsgsbmcx: asks({ ipdk, ...search }).gives<CustomerOption[]>(),
  allfgsbmcx: asks(search).gives<UnitOption[]>(),
  /** `yhm` of these rows is a `staffKey`. */
  allygcxuniorderxmfbm: asks({ ipdk, ...search }).gives<StaffOption[]>(),
  allygcxuniorderxmfbmyhm: asks({ ipdk, ...search, yhm: key }).gives<StaffOption[]>(),
  allygbmcxkh: asks({}).gives<LevelOption[]>(),
  allygbmcxgjzkh: asks(search).gives<LevelOption[]>(),
  allygcxuniorderxmkh: asks({ ipdk, ...search }).gives<CustomerOption[]>(),
}

const ofRecord = asks({ hdbh: key })

/** A chosen unit, level or customer as the form knows it: its key, and what the form calls it */
export interface Chosen {
  yhmbm: string
  mc: string
}

/** The audience of a record among the staff, group by group: to be chosen from again, and (`…ckyh`) to be shown. */
export const staffAudience = {
  /** Any row means the whole group. */
  thzhuanfbcxjt: ofRecord.gives<UnitOption[]>(),
  thzhuanfbcxgs: ofRecord.gives<Chosen[]>(),
  thzhuanfbcxfgsgsbm: ofRecord.gives<Chosen[]>(),
  thzhuanfbcxfgsbm: ofRecord.gives<Chosen[]>(),
  thzhuanfbcxyg: ofRecord.gives<{ bmidyhm: string; mc: string }[]>(),
  thzhuanfbcxgsckyh: ofRecord.gives<UnitOption[]>(),
  thzhuanfbcxfgsgsbmckyh: ofRecord.gives<UnitOption[]>(),
  thzhuanfbcxfgsbmckyh: ofRecord.gives<UnitOption[]>(),
  thzhuanfbcxygckyh: ofRecord.gives<StaffOption[]>(),
}

/** The same among the customers */
export const customerAudience = {
  thzhuanfbcxbm: ofRecord.gives<Chosen[]>(),
  thzhuanfbcxygkh: ofRecord.gives<Chosen[]>(),
  thzhuanfbcxbmckyh: ofRecord.gives<{ ggid: string; mc: string }[]>(),
  thzhuanfbcxygkhckyh: ofRecord.gives<CustomerOption[]>(),
}
