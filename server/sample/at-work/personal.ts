import { readFileSync } from 'node:fs'
import { formOf } from '../../../wire/personal/details'
import { zsstrOf } from '../../../wire/personal/review'
import { replacePortrait } from '../../attachments/portraits'
import { addToSet } from '../../attachments/sets'
import type { Work } from './workplace'

const portraits = {
  'woman-1': ['wangfang', 'ouyangwenjing', 'hejing', 'zhulin'],
  'woman-2': ['sunlihua', 'liuyang', 'linxiao', 'hanxuemei'],
  'man-1': ['lizhiqiang', 'simachangfeng', 'xuwenbin'],
  'man-2': ['zhangwei', 'gumingyuan', 'zhengdayong'],
}

export const personalRecords: Work = async ({ office, as }) => {
  for (const [name, people] of Object.entries(portraits)) {
    const picture = readFileSync(new URL(`../portraits/${name}.jpg`, import.meta.url))
    for (const dlm of people) await replacePortrait(office, as(dlm), picture)
  }

  for (const { yhm, store } of ['wangfang', 'zhangwei', 'lizhiqiang'].map(as)) {
    for (const fjmc of ['身份证', '身份证', '毕业证书', '劳动合同', '劳动合同', '劳动合同']) {
      addToSet(office.db, { yhm, fjmc }, store('ygfj'))
    }
  }

  const hr = as('sunlihua')
  for (const [dlm, changes, end] of [
    ['lizhiqiang', { xjzd: '杭州市滨江区江南大道228号', hf: '是' }, 'passed'],
    ['wangfang', { xlcc: '研究生', xl: '研究生', byxx: '浙大' }, 'returned'],
    ['zhangwei', { sjh: '13957100824', tz: '72', zsstr: '1-2025年11月08日' }, 'waits'],
    ['gulinaer', { yjlxr: '艾合买提·吐尔逊', hkszd: '新疆维吾尔自治区伊犁哈萨克自治州伊宁市解放西路' }, 'waits'],
  ] as const) {
    const { yhm, call } = as(dlm)
    const [profile] = await call('xt/ygglx', 'ygcxuni', { yhm })
    const held = await call('xt/zsglx', 'cxbyyhm', { yhm })
    await call('xt/ygglx', 'grxxupdate', { yhm, ...formOf(profile), zsstr: zsstrOf(held), ...changes })
    if (end === 'passed') await hr.call('xt/ygglx', 'sptg', { dlyhm: hr.key, yhm })
    if (end === 'returned') await hr.call('xt/ygglx', 'spbtg', { dlyhm: hr.key, yhm, yj: '毕业院校请填写全称' })
  }
}
