/** One of those to whom a notice or a document was published. */
export interface ViewLogRow {
  ckjgx: '已查看' | '未查看'
  bmmc: string
  xm: string
  /** When he first opened it; empty until then */
  ckrq: string
}

/** One opening of a library file. */
export interface OpeningRow {
  xm: string
  riqi: string
}
