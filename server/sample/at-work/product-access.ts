import { today } from '../../office/time'
import { inDays, type Work } from './workplace'

export const productAccess: Work = async ({ as }) => {
  const [granter, approver] = ['zhulin', 'yangfan'].map(as)
  const products = await granter.call('wd/cpglx', 'getallcpmc', {})
  const keyOf = (name: string) => products.find(({ jbxx_cpmc }) => jbxx_cpmc === name)!.cpid
  const idsOf = (...people: string[]) => people.map((dlm) => as(dlm).yhm).join()

  for (const [name, ...holders] of [
    ['沐禾稳健一号', 'zhulin', 'huangxiaolei', 'xuwenbin'],
    ['沐禾成长精选二号', 'zhulin', 'xuwenbin'],
    ['沐禾固收增强五号', 'zhulin'],
  ]) {
    await granter.call('wd/cpglx', 'setcpyhmqx', { dlyhm: granter.key, lmid: keyOf(name), yhmstr: idsOf(...holders) })
  }
  await granter.call('wd/cpglx', 'settxr', { dlyhm: granter.key, yhmstr: idsOf('zhulin', 'huangxiaolei') })

  for (const [dlm, name, nr, first, last, end] of [
    ['wangfang', '沐禾固收增强五号', '基本', -6, -5, 'passed'],
    ['wangfang', '沐禾稳健一号', '基本+合同', -1, 7, 'passed'],
    ['wangfang', '沐禾成长精选二号', '账户', -1, 2, 'passed'],
    ['wangfang', '沐禾量化对冲三号', '基本+合同+账户', 0, 30, 'returned'],
    ['wangfang', '沐禾新能源主题六号', '合同', 0, 1, 'withdrawn'],
    ['wangfang', '沐禾量化对冲三号', '基本', 0, 3, 'waits'],
    ['zhangwei', '沐禾稳健一号', '合同+账户', 1, 1, 'waits'],
  ] as const) {
    const applicant = as(dlm)
    const { yhm } = applicant
    const hours = { ksrq: `${today(inDays(first))} 09:00`, jsrq: `${today(inDays(last))} 17:00` }
    await applicant.call('wd/cpglx', 'sqtj', { sqr: applicant.key, cpid: keyOf(name), nr, ...hours, spr: approver.yhm })
    const [{ id }] = await applicant.call('wd/cpglx', 'sqyhmwspcx', { yhm, riqi: today().slice(0, 7) })
    const decided = { id, dlyhm: approver.key }
    if (end === 'passed') await approver.call('wd/cpglx', 'sqsptg', decided)
    if (end === 'returned') await approver.call('wd/cpglx', 'sqspth', { ...decided, yj: '请只申请需要的内容和时间' })
    if (end === 'withdrawn') await applicant.call('wd/cpglx', 'sqch', { id, yhm })
  }
}
