import type { ApproverOption } from '../admin/staff'
import { pictureOrNone } from '../attachments/pictures'
import * as Column from '../office/columns'
import {
  actor,
  asks,
  day,
  type Field,
  key,
  keyOrNone,
  linesUpTo,
  longestText,
  oneOf,
  type Outcome,
  typedNumber,
  upTo,
  written,
  year,
} from '../operation'
import { asSeen, type RecordRow, type Resendable } from '../requests/request'
import {
  eachOf,
  investorFields,
  investorKeys,
  type InvestorRow,
  keysOf,
  type ProductField,
  productFields,
  type ProductKey,
  type ProductPart,
  type ProductRef,
} from './fields'

/** Each section of a product is written, passed on by a first approver, and passed by a final reviewer. */
export const stages = {
  elements: {
    number: 1,
    name: '产品',
    endpoint: 'wd/cpglx',
    entered: keysOf('elements'),
    writers: Column.elementWriters,
    approvers: Column.elementApprovers,
    reviewers: Column.elementReviewers,
  },
  contract: {
    number: 2,
    name: '合同',
    endpoint: 'wd/htglx',
    entered: keysOf('contract'),
    writers: Column.contractWriters,
    approvers: Column.contractApprovers,
    reviewers: Column.contractReviewers,
  },
  account: {
    number: 3,
    name: '账户',
    endpoint: 'wd/zhglx',
    entered: [...keysOf('account'), 'cpht_qssj' as const],
    writers: Column.accountWriters,
    approvers: Column.accountApprovers,
    reviewers: Column.accountReviewers,
  },
} as const

export type Stage = (typeof stages)[keyof typeof stages]

/** How a stage's run through the two reviews stands. A row has these behind "d1_", "d2_" or "d3_". */
export interface Run {
  /** "0" while it is with its writer */
  tj: '0' | '1'
  /** The two decisions: none yet, passed, returned */
  sp1: '0' | '1' | '2'
  sp2: '0' | '1' | '2'
  sqrxm: string
  spr1xm: string
  spr2xm: string
  /** The first approver's advice to the writer, and the final reviewer's to the first approver */
  thyy1: string
  thyy2: string
}

/** A run with the fields of its stage as they were sent, and those of the stages before as they were reviewed */
export type StageRow = RecordRow &
  Resendable &
  ProductPart & { [K in keyof Run as `d${Stage['number']}_${K}`]?: Run[K] }

/** How many characters the texts of several lines can have */
export const longestTerms = 10_000

function fieldOf({ control, options = [], required }: ProductField): Field {
  if (control === 'long') return linesUpTo(longestTerms)
  if (control === 'day') return { accepts: (value) => value === '' || day.accepts(value) }
  if (control === 'pick') return oneOf(...options)
  if (control === 'picture') return pictureOrNone
  return { accepts: (value) => (value !== '' || !required) && upTo(longestText).accepts(value) }
}

const formOf = <K extends ProductKey>(keys: readonly K[]) => ({
  sqr: actor,
  spr: key,
  ...eachOf(keys, (name) => fieldOf(productFields[name])),
})

/**
 * - "wspr": the approver is not among those offered any more
 * - "wtg": the stage before has not passed
 * - "spz": the stage is under review already
 * - "tr": a colleague has written it
 */
type Sending = Outcome<'wspr' | 'wtg' | 'spz' | 'tr'>

const ofUser = asks({ yhm: key }).gives<StageRow[]>()
const ofYear = asks({ yhm: key, riqi: year }).gives<StageRow[]>()
const sendBack = asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>()

/** What the endpoints of all three stages answer, each for its own runs. */
export const stageOperations = {
  // The writer
  yhmwspcx: ofYear,
  yhmspthcx: ofYear,
  yhmsptgcxwrqall: ofUser,
  bmsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  sqcheh: asks({ id: key, yhm: key }).gives<Outcome<'yk'>>(),
  deletesj: asks({ cpid: key, yhm: key }).gives<Outcome>(),

  // The first approver
  spr1wspcx: ofUser,
  spr1sptgcx: ofYear,
  spr1zstgcx: ofYear,
  spr2spthcx: ofYear,
  spr2cx: asks({}).gives<ApproverOption[]>(),
  sp1tg: asks({ id: key, dlyhm: actor, spr: key, ...asSeen }).gives<Outcome<'wspr' | 'ygx'>>(),
  sp1th: sendBack,

  // The final reviewer
  spr2wspcx: ofUser,
  spr2sptgcx: ofYear,
  sp2tg: asks({ id: key, dlyhm: actor, ...asSeen }).gives<Outcome<'ygx'>>(),
  sp2th: sendBack,
}

const elementForm = formOf(stages.elements.entered)

/** "cm": another product has the name */
export const elementStage = {
  ...stageOperations,
  /** The writer's one draft, and saving it */
  yhmbccx: ofUser,
  cpxxbc: asks(elementForm).gives<Outcome<'cm'>>(),
  cpxxtj: asks(elementForm).gives<Sending | 'cm'>(),
  cpxxxg: asks({ cpid: key, ...elementForm }).gives<Sending | 'cm'>(),
}

/** The products whose turn has come for the stage, each with the settlement date that its contract gave it */
const htcpmccx = asks({}).gives<(ProductRef & { cpht_qssj: string })[]>()

export const contractStage = {
  ...stageOperations,
  htcpmccx,
  htxxtj: asks({ cpid: key, ...formOf(stages.contract.entered) }).gives<Sending>(),
}

export const accountStage = {
  ...stageOperations,
  htcpmccx,
  zhxxtj: asks({ cpid: key, ...formOf(stages.account.entered) }).gives<Sending>(),
}

/** Answers "cg" and the product's key; "cm": the product has an investor of that name */
const saveInvestor = asks({
  id: keyOrNone,
  pc: key,
  dlyhm: actor,
  ...eachOf(investorKeys, (name) => fieldOf(investorFields[name])),
  tzje: typedNumber,
}).gives<`cg${string}` | 'sb' | 'cm' | 'spz'>()

/** The investors of the product `pc`, for who writes its contract. "spz": the contract is under review. */
export const investorKeeping = {
  tzzxxcx: asks({ pc: key, sqr: key }).gives<InvestorRow[]>(),
  tzzxxadd: saveInvestor,
  tzzxxupdate: saveInvestor,
  tzzxxdelete: asks({ ggid: key, dlyhm: actor }).gives<Outcome<'spz'>>(),
}
