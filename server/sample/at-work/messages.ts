import type { RecipientSelection } from '../../../wire/messages/audience'
import type { FlowEndpoint } from '../../../wire/messages/flow'
import { lineBreak } from '../../../wire/operation'
import { today } from '../../office/time'
import type { Work } from './workplace'

const texts = {
  holiday: [
    '各公司、各部门：',
    '根据国务院办公厅通知精神，结合集团实际，现将假期安排通知如下：',
    '一、放假期间各公司须安排专人值班，值班表于放假前三日报综合管理部。',
    '二、离岗前请关闭电源、锁好门窗，印章和重要文件入柜保管。',
    '三、公务车辆除值班用车外一律封存。',
    '',
    '集团总裁办',
  ],
  checkUp: ['本年度员工体检定于下月进行，请各部门于本周五前将名单报人力资源部。', '体检当日请空腹，并携带身份证。'],
  outage: ['本周六 9:00 至 12:00 总部大楼检修供电设备，届时办公网络暂停使用。'],
  party: ['年会节目报名现已开始，每个部门至少报送一个节目。'],
  report: ['尊敬的客户：', '本季度产品运作报告已经寄出，如有疑问请联系您的客户经理。感谢您的信任与支持。'],
}

const nobody: RecipientSelection = { xzyhstr: '', xzbmstr: '', xzkhyhstr: '', xzkhbmstr: '' }
const everybody = { ...nobody, xzjtstr: '1' }

/** What becomes of a submission: it waits, comes back with this advice, or is published and read by these people. */
type End = 'waits' | { yj: string } | string[]

export const noticesAndDocuments: Work = async ({ as }) => {
  const author = as('linxiao')
  const approver = as('ouyangwenjing')
  const submitter = { fqr: author.key, spr: approver.yhm }
  const pictures = (mlstr: 'tzfj' | 'gwfj', length: number) =>
    Array.from({ length }, () => author.store(mlstr, today().slice(0, 7))).join()

  async function decide(endpoint: FlowEndpoint, end: End) {
    if (end === 'waits') return
    const [{ hdbh }] = await approver.call(endpoint, 'alltzdfbcxyhmdsp', { yhm: approver.yhm })
    if ('yj' in end) return void (await approver.call(endpoint, 'tzspth', { hdbh, yhm: approver.yhm, ...end }))
    await approver.call(endpoint, 'tzsptg', { hdbh, yhm: approver.yhm })
    for (const reader of end.map(as)) await reader.call(endpoint, 'yhmcktz', { hdbh, yhm: reader.yhm })
  }

  const [headOffice, investment] = await author.call('xt/ygglx', 'allgscx', {})
  const inCompanies = (...companies: { jblb: string }[]) => ({
    ...nobody,
    xzkhbmstr: companies.map(({ jblb }) => jblb).join(),
  })
  const levels = await author.call('xt/ygglx', 'allygbmcxkh', {})
  const allCustomers = { ...nobody, xzkhbmstr: levels.map(({ jblb }) => jblb).join() }

  const staff = await author.call('xt/ygglx', 'allygcxuniorderxmfbm', {})
  const leaders = staff.filter(({ bmmc }) => bmmc === '总裁办').map(({ yhm }) => yhm)
  await author.call('xx/tzx', 'tztjygmr', { yhm: author.yhm, lx: '1', xzyhstr: leaders.join() })

  // A text, or so many pictures. What waits comes last, so that the approver has not seen it.
  const notices: [lx: 'yg' | 'khyg' | 'kh', hdzt: string, content: string[] | number, RecipientSelection, End][] = [
    ['yg', '关于节假日放假及值班安排的通知', texts.holiday, everybody, ['wangfang', 'lizhiqiang', 'hejing', 'caoyang']],
    ['yg', '消防疏散演练路线图', 2, inCompanies(headOffice, investment), ['zhoujianguo', 'zhangwei']],
    ['khyg', '关于组织年度体检的通知', texts.checkUp, { ...nobody, xzbmstr: '101' }, ['sunlihua']],
    ['kh', '季度产品运作报告寄送通知', texts.report, allCustomers, ['chenjianhua']],
    ['yg', '年会节目征集', texts.party, everybody, { yj: `请写明报名截止日期${lineBreak}和联系人` }],
    ['kh', '投资者见面会邀请函', 1, allCustomers, { yj: '会场尚未确定，确定后再发' }],
    ['yg', '总部大楼停电检修通知', texts.outage, inCompanies(headOffice), 'waits'],
    ['kh', '产品开放日安排', 1, allCustomers, 'waits'],
  ]
  for (const [lx, hdzt, content, audience, end] of notices) {
    const body =
      typeof content === 'number'
        ? { nrlx: '图片' as const, hdnr: '', fjstr: pictures('tzfj', content) }
        : { nrlx: '文字' as const, hdnr: content.join(lineBreak), fjstr: '' }
    const notice = { ...submitter, ...audience, ...body, hdzt }
    if (lx === 'kh') await author.call('xx/tzx', 'tztj', { ...notice, lx })
    else await author.call('xx/tzx', 'tztjfbm', { ...notice, lx })
    await decide('xx/tzx', end)
  }

  const [rules, appointments, minutes, letters] = (await author.call('gw/gwlbx', 'cx', {})).map(({ ggid }) => ggid)
  const documents: [category: string, hdzt: string, pages: number, RecipientSelection, End][] = [
    [rules, '沐禾集团差旅费管理办法', 3, everybody, ['wangfang', 'qianwei', 'hejing']],
    [rules, '印章使用管理规定（修订）', 2, everybody, ['wuxiulan']],
    [appointments, '关于李志强等同志任职的通知', 1, inCompanies(headOffice, investment), ['lizhiqiang']],
    [minutes, '总裁办公会会议纪要', 2, inCompanies(headOffice), { yj: '第三项决议的表述与会议记录不符' }],
    [rules, '信息安全管理制度', 2, everybody, 'waits'],
  ]
  for (const [nrlx, hdzt, pages, audience, end] of documents) {
    await author.call('xx/gwx', 'tztjfbm', { ...submitter, ...audience, hdzt, nrlx, fjstr: pictures('gwfj', pages) })
    await decide('xx/gwx', end)
  }

  for (const [lbid, hdzt, xzbmstr] of [
    [rules, '员工手册', '101'],
    [rules, '投资决策委员会议事规则', investment.jblb],
    [letters, '关于变更办公地址的函', '101'],
  ]) {
    await author.call('gw/gwwjx', 'gwtj', {
      fbr: author.key,
      ...nobody,
      xzbmstr,
      hdzt,
      lbid,
      fjstr: pictures('gwfj', 2),
    })
  }
}
