import { dated, type Field, oneOf, typedNumber, upTo } from '../operation'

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

/** The choice for a stored text: `usual` for the empty one, the last for any that is not offered. */
const choiceOf = <V extends string>(offered: readonly V[], stored: string, usual: V) =>
  stored ? (offered.find((value) => value === stored) ?? offered.at(-1)!) : usual

/** The details with which a form begins: those of a record, with a choice made wherever there is one to make. */
export const formOf = (record: Details) => ({
  ...detailsIn(record),
  hf: choiceOf(choices.hf, record.hf, '否'),
  bgrj: choiceOf(choices.bgrj, record.bgrj, '一般'),
  xlcc: choiceOf(choices.xlcc, record.xlcc, '本科'),
  xl: choiceOf(choices.xl, record.xl, '二本'),
  sftz: choiceOf(choices.sftz, record.sftz, '是'),
})

/** The details of a record or a form, without all else that it holds. */
export const detailsIn = <T extends Details>(record: T) =>
  Object.fromEntries(details.map((detail) => [detail, record[detail]])) as Pick<T, Detail>

/** What must be typed, in the order in which it is asked for. */
const needed: [Detail, string][] = [
  ['mz', '民族'],
  ['sg', '身高'],
  ['tz', '体重'],
  ['hkszd', '户口所在地'],
  ['xjzd', '现居住地'],
  ['sjh', '联系电话'],
  ['yjlxr', '应急联系人'],
  ['yjdh', '应急电话'],
  ['zy', '专业'],
  ['byxx', '毕业院校'],
]

const measures: Detail[] = ['sg', 'tz']
const isMeasure = (value: string) => typedNumber.accepts(value) && Number(value) > 0

export function faultOfIdNumber(sfzh: string): string | undefined {
  if (sfzh.length !== 18) return sfzh ? '请输入18位身份证号' : '请填写身份证号'
}

/** Which detail keeps a form from being sent, and the words that its user is told. The server refuses the same. */
export function faultOfDetails(form: Details, today: string): { of: Detail; text: string } | undefined {
  const missing = needed.find(([detail]) => !form[detail])
  if (missing) return { of: missing[0], text: `请填写${missing[1]}` }
  const noNumber = needed.find(([detail]) => measures.includes(detail) && !isMeasure(form[detail]))
  if (noNumber) return { of: noNumber[0], text: `${noNumber[1]}不是有效的数字` }
  const text = faultOfIdNumber(form.sfzh)
  if (text) return { of: 'sfzh', text }
  if (!recordDate.accepts(form.csrq)) return { of: 'csrq', text: '请选择出生日期' }
  if (form.csrq > today) return { of: 'csrq', text: '出生日期不能晚于今天' }
  if (!monthAndDay.accepts(form.zssr)) return { of: 'zssr', text: '请选择真实生日' }
}
