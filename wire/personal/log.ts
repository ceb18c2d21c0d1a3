import { asks, day, remark, wholeNumber } from '../operation'

export interface LogRow {
  id: string
  /** Who acted */
  xm: string
  /** What he did, and whom it concerns: "恢复密码：张伟" */
  cz: string
  rqsj: string
}

/** The operation log of a day, as far as its lines hold the keyword. */
export const cxggx = {
  /** How many lines there are: a busy day's are too many to send for the phone to count */
  rizhiallcx: asks({ gjz: remark, riqi: day }).gives<number>(),
  /** The page of `size` lines that ends with the line `jsy`, counted from the newest */
  rizhicx: asks({ gjz: remark, riqi: day, size: wholeNumber, jsy: wholeNumber }).gives<LogRow[]>(),
}
