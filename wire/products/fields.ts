/**
 * The record of a managed investment product. This one table gives the forms, the details, the conditions of the
 * query, the fields on the wire and the columns. Its rows stand in the order of display; every value travels as text.
 */

/** Where a record is read: in the review of a stage, in the summary or among the granted, and in the query's lists */
export type View = 'review' | 'summary' | 'query'

export interface ProductField {
  label: string
  /** What the query's lists call it, where that differs */
  queryLabel?: string
  /**
   * One line of any text unless told.
   * - 'number': names a keyboard, not a check
   * - 'long': several lines, sent with line-break markers
   * - 'day': "2026-03-09", or empty
   * - 'pick': one of the `options`, the first unless another is chosen
   * - 'secret': stored encrypted, typed and shown masked
   * - 'picture': the name of a stored picture
   */
  control?: 'number' | 'long' | 'day' | 'pick' | 'secret' | 'picture'
  options?: readonly string[]
  /** The order in which the query offers them, where that differs */
  queryOptions?: readonly string[]
  unit?: string
  required?: boolean
  /** The views that show it: all unless told. The form of its section always does. */
  shownIn?: readonly View[]
  /** The group of the query's conditions that asks for it, and its place there: by one value, or by two `bounds` */
  condition?: { group: 1 | 2 | 3; place: number; bounds?: boolean }
}

const asked = (group: 1 | 2 | 3, place: number) => ({ condition: { group, place } })
const bounded = (group: 1 | 2 | 3, place: number) => ({ condition: { group, place, bounds: true } })
const number = (unit: string) => ({ control: 'number', unit }) as const
const pick = (...options: string[]) => ({ control: 'pick', options }) as const

const elements = {
  jbxx_cpmc: { label: '产品名称', required: true, ...asked(1, 1) },
  jbxx_cpbabm: { label: '产品备案编码' },
  jbxx_gdcpmc: { label: '过度产品名称' },
  jbxx_tzjl: { label: '投资经理', ...asked(1, 10) },
  jbxx_yzfs: { label: '运作方式', ...pick('开放式', '封闭式'), ...asked(1, 2) },
  jbxx_fbq: { label: '封闭期', ...number('个月'), ...asked(1, 6) },
  jbxx_kfr: { label: '开放日', ...number('日'), ...asked(1, 7) },
  jbxx_cpjg: { label: '产品结构', ...pick('无分级', '结构化', '其他'), ...asked(1, 5) },
  jbxx_cpjgbz: { label: '产品结构备注', shownIn: [] },
  jbxx_cxqx: { label: '存续期限', ...number('年'), ...bounded(1, 3) },
  jbxx_yjzzjl: { label: '预计总资金量', ...number('万元') },
  jbxx_sfyhfzd: { label: '是否有回访制度', ...pick('否', '是'), queryOptions: ['是', '否'], ...asked(1, 4) },
  fyxx_sgfl: { label: '申购费率', ...number('%'), ...asked(2, 3) },
  fyxx_shfl: { label: '赎回费率', ...asked(2, 4) },
  fyxx_glfl: { label: '管理费率', ...number('%'), ...asked(2, 5) },
  fyxx_tgfl: { label: '托管费率', ...number('%'), ...asked(2, 6) },
  fyxx_tgfbd: { label: '托管费保底', ...number('万元'), ...asked(2, 7) },
  fyxx_yywbfwfl: { label: '运营、外包服务费率', ...number('%'), ...asked(2, 8) },
  fyxx_yywbfwfbd: { label: '运营、外包服务费保底', ...number('万元'), ...asked(2, 9) },
  fyxx_qiyy: { label: '其他费用', ...asked(2, 13) },
  fyxx_zjsgjexz: { label: '追加申购金额限制', ...bounded(2, 2) },
  fyxx_jtzffs_glf: { label: '计提支付管理费', queryLabel: '计提支付管理费方式', ...asked(2, 10) },
  fyxx_jtzffs_tgf: { label: '计提支付托管费', queryLabel: '计提支付托管费方式', ...asked(2, 11) },
  fyxx_jtzffs_yywbf: { label: '计提支付运营外包费', queryLabel: '计提支付运营外包费方式', ...asked(2, 12) },
  tzxx_tzfw: { label: '投资范围', control: 'long', ...asked(1, 11) },
  tzxx_tzxz: { label: '投资限制', control: 'long', ...asked(1, 12) },
  tzxx_yjbc: { label: '业绩报酬', control: 'long', ...asked(1, 13) },
  tzxx_yjx: { label: '预警线', ...asked(1, 14) },
  tzxx_zsx: { label: '止损线', ...asked(1, 15) },
  hzfxx_tgrxx: { label: '托管机构名称', queryLabel: '托管人信息', ...asked(3, 3) },
  hzfxx_wbfwxx: { label: '外包服务机构名称', queryLabel: '外包服务信息', ...asked(3, 4) },
  hzfxx_dxjg: { label: '代销机构', ...asked(3, 5) },
  hzfxx_dxfwf: { label: '代销服务费', shownIn: ['review', 'summary'] },
  cpxxbz: { label: '备注', control: 'long' },
} satisfies Record<string, ProductField>

const contract = {
  cpht_fxsj: { label: '发行时间', control: 'day', shownIn: ['review', 'query'], ...bounded(1, 8) },
  cpht_zzjl: { label: '总资金量', ...number('万元'), ...bounded(2, 1) },
  // The summary shows it with the accounts.
  cpht_qssj: { label: '清算时间', control: 'day', shownIn: ['review', 'query'] },
  cpht_mjzhmc: { label: '募集账户名称' },
  cpht_mjzh: { label: '募集账号' },
  cpht_mjkhyh: { label: '募集开户银行' },
  cpht_mjdezfh: { label: '募集大额支付号' },
  cpht_tgqs: { label: '托管券商', shownIn: [] },
  cpht_tgcpjl: { label: '托管产品经理信息', queryLabel: '托管产品经理' },
  cpht_tgqslxrfwdh: { label: '托管券商联系人、服务电话' },
  cpht_bz: { label: '备注' },
  htfj: { label: '合同附件', control: 'picture', shownIn: ['review', 'query'] },
} satisfies Record<string, ProductField>

const account = {
  zhqr_cpclrq: { label: '产品成立日期', control: 'day', ...bounded(1, 9) },
  zhqr_zqkhyyb: { label: '证券开户营业部', ...asked(3, 6) },
  zhqr_zqkhzh: { label: '证券开户账号' },
  zhqr_qhkhyyb: { label: '期货开户营业部', ...asked(3, 7) },
  zhqr_qhkhzh: { label: '期货开户账号' },
  zhqr_glrfwpt: { label: '服务平台网址' },
  zhqr_glrzhmm: { label: '服务平台管理员账号密码', control: 'secret' },
  zhqr_zjhzry: { label: '资金划转账号密码', control: 'secret' },
  zhqr_cpyyry: { label: '产品运营人员' },
  zhqr_bz: { label: '备注' },
} satisfies Record<string, ProductField>

const investor = {
  tzzmc: { label: '投资者名称', required: true, ...asked(3, 1) },
  tzje: { label: '投资金额', required: true, ...number('万元'), ...bounded(3, 2) },
  zjdzrq: { label: '资金到账日期', control: 'day' },
  tzzsfzh: { label: '投资者身份证号' },
  tzzlxdh: { label: '投资者联系电话' },
  tzzzh: { label: '投资者账户' },
  tzzkhyh: { label: '投资者开户银行名称' },
  // For those who write the contract
  tzzzhao: { label: '投资者账号', shownIn: [] },
} satisfies Record<string, ProductField>

const bySection = { elements, contract, account }

/** The sections of a record. They are written and reviewed one after the other, as its three stages. */
export const sections = ['elements', 'contract', 'account'] as const
export type Section = (typeof sections)[number]

export type KeyOf<S extends Section> = S extends Section ? keyof (typeof bySection)[S] : never
export type ProductKey = KeyOf<Section>
export type InvestorKey = keyof typeof investor

export const productFields: Record<ProductKey, ProductField> = { ...elements, ...contract, ...account }
export const investorFields: Record<InvestorKey, ProductField> = investor

export const keysOf = <S extends Section>(...some: S[]) =>
  some.flatMap((section) => Object.keys(bySection[section])) as KeyOf<S>[]
export const productKeys: ProductKey[] = keysOf(...sections)
export const investorKeys = Object.keys(investor) as InvestorKey[]
export const secretKeys = productKeys.filter((key) => productFields[key].control === 'secret')

/** A value for each key: `eachOf(investorKeys, () => '')` */
export const eachOf = <K extends string, V>(keys: readonly K[], value: (key: K) => V) =>
  Object.fromEntries(keys.map((key) => [key, value(key)])) as Record<K, V>

/** A product by its key and its name */
export interface ProductRef {
  cpid: string
  jbxx_cpmc: string
}

/** A product with all its fields */
export type ProductRecord = ProductRef & Record<ProductKey, string>

/** A product with the fields of some sections: the others don't travel. */
export type ProductPart = ProductRef & Partial<Record<ProductKey, string>>

export type InvestorRow = { ggid: string; cpid: string } & Record<InvestorKey, string>

/** The contract files of all products lie in this sub-folder of `wdhtfj`. */
export const contractFolder = '1'
