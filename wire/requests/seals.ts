import { catalogueOf, type DictionaryRow } from '../admin/catalogue'
import type { ApproverOption } from '../admin/staff'
import { actor, asks, key, oneOf, type Outcome, text, written, year } from '../operation'
import type { RecordRow } from './request'

/** Stamping with the seal, or taking it out */
export const formsOfUse = ['用印', '外带'] as const

/** A request to use a seal, as every list of the kind returns it. */
export interface SealUseRequest extends Omit<RecordRow, 'thyj'> {
  /** The same as `id`: the applicant's actions call it so */
  ggid: string
  /** What the seal is wanted for */
  sysm: string
  syxs: (typeof formsOfUse)[number]
  /** Name of the seal's category */
  yzlbmc: string
  /** The scanned papers in the folder `yzfj`, joined by "," */
  fjstr: string
  sprxm: string
  /** The keeper whom the applicant named, or to whom the request was handed last */
  qdrxm: string
  /** Why it came back, or the empty text */
  thyy: string
}

/** What is wrong with a seal form, in the words that its user is told. The server refuses the same. */
export function faultOfSealUse(form: Record<'sm' | 'spr' | 'qdr' | 'yzlb', string>): string | undefined {
  if (!form.sm.trim()) return '请填写说明'
  if (!form.spr) return '请选择审批人'
  if (!form.qdr) return '请选择保管人'
  if (!form.yzlb) return '请选择印章类别'
}

const waiting = asks({ yhm: key }).gives<SealUseRequest[]>()
const ofYear = asks({ yhm: key, riqi: year }).gives<SealUseRequest[]>()

export const yzglx = {
  // The applicant
  yhmwspcx: ofYear,
  yhmsptgcx: ofYear,
  yhmspthcx: ofYear,
  yhmspokcx: ofYear,
  yzlbcx: asks({}).gives<DictionaryRow[]>(),
  /** The keepers of the seals */
  qdrcx: asks({}).gives<ApproverOption[]>(),
  sqtj: asks({
    sqr: actor,
    sm: written,
    fj: text,
    spr: key,
    qdr: key,
    syxs: oneOf(...formsOfUse),
    yzlb: key,
  }).gives<Outcome>(),
  /** "ykan": the approver has seen it already */
  chehui: asks({ ggid: key, yhm: key }).gives<Outcome<'ykan'>>(),
  deletesj: asks({ ggid: key, yhm: key }).gives<Outcome>(),

  // The approver
  sprwspcx: waiting,
  sprsptgcx: ofYear,
  /** "lz": the keeper named in it has left the company */
  sp1tg: asks({ id: key, dlyhm: actor }).gives<Outcome<'lz'>>(),
  spth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),

  // The keeper
  qdrwspcx: waiting,
  qdrsptgcx: ofYear,
  sp2tg: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  zdwcr: asks({ id: key, dlyhm: actor, spr: key }).gives<Outcome>(),

  /** Everybody's completed uses */
  yzqdtgcx: asks({ riqi: year }).gives<SealUseRequest[]>(),
}

/** The categories of seals. */
export const yzlbglx = catalogueOf()
