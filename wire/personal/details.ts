import { dated, type Field, oneOf, type Operation, type Received, upTo } from '../operation'

/** A date of a personal record: "1990年03月09日". */
export const recordDate = dated(/^\d{4}年\d{2}月\d{2}日$/)
export const recordDateOrNone: Field = { accepts: (value) => value === '' || recordDate.accepts(value) }
/** "03月09日", in a year that has a 29 February */
const monthAndDay: Field = { accepts: (value) => recordDate.accepts(`2000年${value}`) }

/** How many characters a typed detail may have */
export const longestDetail = 100
const typed = upTo(longestDetail)

/** What the details offer to choose from. */
export const choices = {
  hf: ['否', '是'],
  bgrj: ['熟练', '一般', '不会'],
  xlcc: ['研究生', '本科', '专科', '其它'],
  xl: ['研究生', '一本', '二本', '自考本科', '大专', '大专以下'],
  sftz: ['是', '否'],
} as const

/** The part of his record that an employee keeps up to date himself, subject to review. */
export const detailFields = {
  csrq: recordDate,
  zssr: monthAndDay,
  mz: typed,
  hf: oneOf(...choices.hf),
  sg: typed,
  tz: typed,
  hkszd: typed,
  xjzd: typed,
  sfzh: typed,
  sjh: typed,
  yjlxr: typed,
  yjdh: typed,
  jpdj: typed,
  jprq: recordDateOrNone,
  bgrj: oneOf(...choices.bgrj),
  xlcc: oneOf(...choices.xlcc),
  xl: oneOf(...choices.xl),
  zy: typed,
  byxx: typed,
  sftz: oneOf(...choices.sftz),
}

export type Detail = keyof typeof detailFields
export const details = Object.keys(detailFields) as Detail[]

/** The details as a record holds them, the empty text for what is not known yet */
export type Details = Record<Detail, string>
/** The details as they are submitted */
export type FilledDetails = Received<Operation<typeof detailFields>>
