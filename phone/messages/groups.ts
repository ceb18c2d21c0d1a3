/*
 * Describes each group that an audience can be made of: how to search its candidates, and how to
 * read back what a record has in it. The office's replies name their fields differently from call
 * to call, so each is turned into a `Recipient` here, and the forms and pages see only a key and a
 * text. A search hands over its keyword, and where the office has separate calls for a search and
 * for the whole list, an empty keyword picks the latter.
 */
import type { StaffOption } from '../../wire/admin/staff'
import type { Chosen, CustomerOption, GroupName, LevelOption, UnitOption } from '../../wire/messages/audience'
import type { FlowEndpoint } from '../../wire/messages/flow'
import * as Column from '../../wire/office/columns'
import { read } from '../app/backend'
import { login } from '../app/login-state'
import { notSet } from '../app/offer'
import { ipdk } from '../app/server-address'

/** A unit, a level or a person in an audience */
export interface Recipient {
  /**
   * `setFields` in the audience splits a list of keys at its commas and compares the parts as
   * whole strings, so a key must hold no comma and must read the same in every reply.
   */
  key: string
  text: string
}

/** A notice or a document that has an audience */
export interface Addressed {
  endpoint: FlowEndpoint
  hdbh: string
}

export interface Group {
  title: string
  placeholder: string
  /** Said where it offers nothing */
  empty: string
  find: (gjz: string) => Promise<Recipient[]>
  /** What a record has in the group: to be chosen from again, and to be shown */
  stored?: Record<'chosen' | 'shown', (record: Addressed) => Promise<Recipient[]>>
}

/**
 * Takes the promise of the rows, not the rows, so that a failed read rejects here too instead of
 * passing for an empty group.
 */
const asRecipients =
  <Row>(recipientOf: (row: Row) => Recipient) =>
  async (rows: Promise<Row[]>) =>
    (await rows).map(recipientOf)

const units = asRecipients<UnitOption>(({ bmid, bmmc }) => ({ key: bmid, text: bmmc }))
const levels = asRecipients<LevelOption>(({ jblb, jbmc }) => ({ key: jblb, text: jbmc }))
const chosen = asRecipients<Chosen>(({ yhmbm, mc }) => ({ key: yhmbm, text: mc }))
/**
 * With a level, 甲 and 乙 become 甲--乙; without one, the name stands alone and has no dangling
 * dashes.
 */
const customers = asRecipients<CustomerOption>(({ yhm, xm, jbmc }) => ({
  key: yhm,
  text: jbmc ? `${xm}--${jbmc}` : xm,
}))
const staff = asRecipients<StaffOption>(({ yhm, xm, bmmc }) => ({ key: yhm, text: `${xm}--${bmmc}` }))

const ofUnits = (title: string) => ({ title, placeholder: '搜索名称关键字', empty: notSet(title, Column.unitSettings) })
const ofStaff = { title: '员工', placeholder: '搜索姓名关键字', empty: '没有可选的员工' }

/** Where the phone finds what each group of an audience offers, and what a record has in it. */
export const groups: Record<GroupName, Group> = {
  companies: {
    ...ofUnits('公司'),
    find: (gjz) => levels(read('xt/ygglx', 'allgscx', { gjz })),
    stored: {
      chosen: ({ endpoint, hdbh }) => chosen(read(endpoint, 'thzhuanfbcxgs', { hdbh })),
      shown: ({ endpoint, hdbh }) => units(read(endpoint, 'thzhuanfbcxgsckyh', { hdbh })),
    },
  },
  companyUnits: {
    ...ofUnits('分公司、公司部门'),
    // These units come in the fields `yhm` and `xm`, so `units`, which looks for `bmid` and
    // `bmmc`, would give them undefined keys and texts.
    find: async (gjz) =>
      (await read('xt/ygglx', 'allfgsgsbmcx', { ipdk: ipdk(), gjz })).map(({ yhm, xm }) => ({ key: yhm, text: xm })),
    stored: {
      chosen: ({ endpoint, hdbh }) => chosen(read(endpoint, 'thzhuanfbcxfgsgsbm', { hdbh })),
      shown: ({ endpoint, hdbh }) => units(read(endpoint, 'thzhuanfbcxfgsgsbmckyh', { hdbh })),
    },
  },
  branchDepartments: {
    ...ofUnits('分公司部门'),
    find: (gjz) => units(read('xt/ygglx', 'allfgsbmcx', { gjz })),
    stored: {
      chosen: ({ endpoint, hdbh }) => chosen(read(endpoint, 'thzhuanfbcxfgsbm', { hdbh })),
      shown: ({ endpoint, hdbh }) => units(read(endpoint, 'thzhuanfbcxfgsbmckyh', { hdbh })),
    },
  },
  units: {
    ...ofUnits('部门'),
    // This group has no `stored`, and neither has `employees`. `readFrom` in the audience calls
    // `stored!.chosen` for each of its sections, so it would throw on an audience that contained
    // either.
    find: (gjz) => units(gjz ? read('xt/ygglx', 'allygbmcxgjz', { gjz }) : read('xt/ygglx', 'allygbmcx', {})),
  },
  staff: {
    ...ofStaff,
    find: (gjz) =>
      staff(
        gjz
          ? read('xt/ygglx', 'allygcxuniorderxmfbm', { ipdk: ipdk(), gjz })
          : read('xt/ygglx', 'allygcxuniorderxmfbmyhm', { ipdk: ipdk(), gjz, yhm: login.g_yhm }),
      ),
    stored: {
      chosen: async ({ endpoint, hdbh }) =>
        (await read(endpoint, 'thzhuanfbcxyg', { hdbh })).map(({ bmidyhm, mc }) => ({ key: bmidyhm, text: mc })),
      shown: ({ endpoint, hdbh }) => staff(read(endpoint, 'thzhuanfbcxygckyh', { hdbh })),
    },
  },
  employees: { ...ofStaff, find: (gjz) => staff(read('xt/ygglx', 'allygcxuniorderxm', { ipdk: ipdk(), gjz })) },
  levels: {
    title: '客户级别',
    placeholder: '搜索级别关键字',
    empty: notSet('客户级别', Column.customerCategories),
    find: (gjz) => levels(gjz ? read('xt/ygglx', 'allygbmcxgjzkh', { gjz }) : read('xt/ygglx', 'allygbmcxkh', {})),
    stored: {
      // Levels and customers are asked of 'xx/tzx' whatever the record's `endpoint` says, so a
      // document's number must not be looked up here.
      chosen: ({ hdbh }) => chosen(read('xx/tzx', 'thzhuanfbcxbm', { hdbh })),
      shown: async ({ hdbh }) =>
        (await read('xx/tzx', 'thzhuanfbcxbmckyh', { hdbh })).map(({ ggid, mc }) => ({ key: ggid, text: mc })),
    },
  },
  customers: {
    title: '客户',
    placeholder: '搜索客户关键字',
    empty: notSet('客户', Column.customerKeepers),
    find: (gjz) => customers(read('xt/ygglx', 'allygcxuniorderxmkh', { ipdk: ipdk(), gjz })),
    stored: {
      chosen: ({ hdbh }) => chosen(read('xx/tzx', 'thzhuanfbcxygkh', { hdbh })),
      shown: ({ hdbh }) => customers(read('xx/tzx', 'thzhuanfbcxygkhckyh', { hdbh })),
    },
  },
}

/** The whole group, where a record is addressed to it */
export const wholeGroupOf = ({ endpoint, hdbh }: Addressed) => units(read(endpoint, 'thzhuanfbcxjt', { hdbh }))
