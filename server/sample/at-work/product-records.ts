import { lineBreak } from '../../../wire/operation'
import type { InvestorKey, ProductKey } from '../../../wire/products/fields'
import { today } from '../../office/time'
import { inDays } from './workplace'

const day = (days: number) => today(inDays(days))
const lines = (...texts: string[]) => texts.join(lineBreak)

/** The whole record of the sample's nth product, without a contract file. */
export function recordOf(name: string, n: number): Record<ProductKey, string> {
  const oneOf = <V>(...values: V[]) => values[n % values.length]
  const custodian = oneOf('江南证券', '钱江银行', '东海湾证券')
  const funds = oneOf(5000, 12000, 800, 30000)
  const founded = -oneOf(400, 200, 60, 30)
  return {
    jbxx_cpmc: name,
    jbxx_cpbabm: `SMH${301 + n}`,
    jbxx_gdcpmc: '',
    jbxx_tzjl: oneOf('王芳', '张伟'),
    jbxx_yzfs: oneOf('开放式', '开放式', '封闭式'),
    jbxx_fbq: oneOf('6', '3', '12'),
    jbxx_kfr: oneOf('15', '20', '', '15'),
    jbxx_cpjg: oneOf('无分级', '无分级', '结构化'),
    jbxx_cpjgbz: oneOf('', '', '优先级与劣后级 1:1'),
    jbxx_cxqx: oneOf('5', '10', '3'),
    jbxx_yjzzjl: String(funds),
    jbxx_sfyhfzd: oneOf('是', '否'),
    fyxx_sgfl: oneOf('1', '0.8'),
    fyxx_shfl: '持有不满一年 0.5%，满一年免收',
    fyxx_glfl: oneOf('1.5', '2', '1'),
    fyxx_tgfl: '0.05',
    fyxx_tgfbd: '2',
    fyxx_yywbfwfl: '0.05',
    fyxx_yywbfwfbd: '1.5',
    fyxx_qiyy: '审计费、律师费据实列支',
    fyxx_zjsgjexz: oneOf('10', '50'),
    fyxx_jtzffs_glf: '每日计提，按季支付',
    fyxx_jtzffs_tgf: '每日计提，按季支付',
    fyxx_jtzffs_yywbf: '每日计提，按年支付',
    tzxx_tzfw: lines(
      '一、沪深交易所上市的股票、存托凭证及港股通标的；',
      '二、国债、金融债、AA+ 及以上的信用债，债券回购；',
      '三、股指期货、公募基金和银行存款。',
    ),
    tzxx_tzxz: lines('一、单一股票不超过净资产的 20%；', '二、总资产不超过净资产的 140%。'),
    tzxx_yjbc: '年化收益超过 6% 的部分计提 20%',
    tzxx_yjx: oneOf('0.85', '0.8'),
    tzxx_zsx: oneOf('0.8', '0.7'),
    hzfxx_tgrxx: `${custodian}股份有限公司`,
    hzfxx_wbfwxx: `${custodian}基金服务中心`,
    hzfxx_dxjg: oneOf('西湖财富', ''),
    hzfxx_dxfwf: oneOf('管理费的 30%', ''),
    cpxxbz: '',

    cpht_fxsj: day(founded - 14),
    cpht_zzjl: String(funds),
    cpht_qssj: day([8, 25, 0][n % 20] ?? 300 + 40 * (n % 20)),
    cpht_mjzhmc: `${name}募集专户`,
    cpht_mjzh: `5719000000001${100 + n}`,
    cpht_mjkhyh: '钱江银行杭州城西支行',
    cpht_mjdezfh: '313331000000',
    cpht_tgqs: custodian,
    cpht_tgcpjl: '邵文杰',
    cpht_tgqslxrfwdh: '俞敏 0571-80000000',
    cpht_bz: '',
    htfj: '',

    zhqr_cpclrq: day(founded),
    zhqr_zqkhyyb: oneOf('江南证券杭州庆春路营业部', '东海湾证券宁波中山路营业部'),
    zhqr_zqkhzh: `B8800${1200 + n}`,
    zhqr_qhkhyyb: oneOf('之江期货杭州营业部', ''),
    zhqr_qhkhzh: oneOf(`66${1200 + n}`, ''),
    zhqr_glrfwpt: 'https://fund.example.com',
    zhqr_glrzhmm: `muhe${301 + n} / Demo-${4810 + n}`,
    zhqr_zjhzry: `pay${301 + n} / Demo-${7250 + n}`,
    zhqr_cpyyry: '黄晓磊',
    zhqr_bz: '',
  }
}

const names = ['陈建华', '董美玲', '杭州远航贸易有限公司', '宁波诚信建设集团有限公司']

/** The investors of the sample's nth product. */
export const investorsOf = (n: number): Record<InvestorKey, string>[] =>
  names.slice(n % 2, 3 + (n % 2)).map((tzzmc, place) => ({
    tzzmc,
    tzje: String(300 * (place + 1) + 100 * n),
    zjdzrq: day(-40 - place),
    tzzsfzh: tzzmc.endsWith('公司') ? '' : `33010019700101000${place}`,
    tzzlxdh: `1380000${2001 + place}`,
    tzzzh: tzzmc,
    tzzkhyh: '钱江银行杭州分行',
    tzzzhao: `622200000000000${1000 + 10 * n + place}`,
  }))
