import type { StaffProfile } from '../../wire/personal/profile'
import { withLineBreaks } from '../app/line-breaks'
import type { ProfileLine } from '../families/ProfileSections.vue'

/** What the lines of a profile are called. */
const labels = {
  bmmc: '部门',
  yggh: '工号',
  xm: '姓名',
  xb: '性别',
  csrq: '出生日期',
  ygnl: '年龄',
  zssr: '真实生日',
  mz: '民族',
  hf: '婚否',
  sg: '身高',
  tz: '体重',
  hkszd: '户口所在地',
  xjzd: '现居住地',
  gwmc: '主岗位',
  fgwmcstr: '副岗位',
  sfzh: '身份证号',
  sjh: '联系电话',
  yjlxr: '应急联系人',
  yjdh: '应急人电话',
  jpdj: '驾票等级',
  jprq: '驾票日期',
  bgrj: '办公软件',
  sfkq: '是否考勤',
  xlcc: '学历层次',
  xl: '学历',
  zy: '专业',
  byxx: '毕业院校',
  sftz: '是否统招',
  rzsj: '入职日期',
  ygrznx: '入职年限',
  zzrq: '转正日期',
  bz: '备注',
}

type Key = keyof typeof labels

const units: Partial<Record<Key, string>> = { sg: '厘米', tz: '公斤' }

export function lineOf(key: Key, value: string): ProfileLine {
  return { label: labels[key], value: value + (units[key] ?? ''), dials: key === 'sjh' || key === 'yjdh' }
}

export const linesOf = <K extends Key>(record: Record<NoInfer<K>, string>, keys: K[]) =>
  keys.map((key) => lineOf(key, record[key]))

/** Calendar years since a date of the record: everybody is a year older on 1 January. */
const yearsSince = (date: string) => (/^\d{4}年/.test(date) ? String(new Date().getFullYear() - parseInt(date)) : '')

export function sectionsOf(profile: StaffProfile) {
  const { csrq, rzsj, bz } = profile
  const shown = { ...profile, ygnl: yearsSince(csrq), ygrznx: yearsSince(rzsj), bz: withLineBreaks(bz) }
  const basics = [
    ...linesOf(shown, ['bmmc', 'yggh', 'xm', 'xb', 'csrq', 'ygnl', 'zssr', 'mz', 'hf', 'sg', 'tz', 'hkszd', 'xjzd']),
    ...linesOf(shown, ['gwmc', 'fgwmcstr', 'sfzh', 'sjh', 'yjlxr', 'yjdh', 'jpdj', 'jprq', 'bgrj', 'sfkq']),
  ]
  return [
    { title: '基本信息', lines: basics },
    { title: '教育信息', lines: linesOf(shown, ['xlcc', 'xl', 'zy', 'byxx', 'sftz']) },
    { title: '进入公司情况', lines: linesOf(shown, ['rzsj', 'ygrznx', 'zzrq']) },
    { title: '其他信息', lines: linesOf(shown, ['bz']) },
  ]
}
