import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { staffOptions } from '../../families/people/staff-rows'
import { chinesePdf, type Files, floorPlan, wordDocument } from '../library-files'
import { person } from '../organisation'
import { paper, type Work } from './workplace'

const handbook = [
  [
    '员工手册',
    '欢迎加入沐禾集团。本手册介绍日常工作中最常用的规定，适用于集团及各公司的全体员工。',
    '第一章 考勤与休假',
    '第二章 费用报销',
    '第三章 保密',
  ],
  [
    '第一章 考勤与休假',
    '一、员工应在上班和下班时用手机签到；因公外出的，使用外勤打卡并说明事由。',
    '二、请假应提前申请，经批准后方可离岗；病假应补交证明。',
    '三、加班应事先申请，并在当年安排调休。',
  ],
  ['第二章 费用报销', '一、费用发生后三十日内提交报销申请，并上传票据照片。', '二、报销经审批后，由出纳统一付款。'],
  ['第三章 保密', '一、客户资料和产品档案仅限获得授权的员工查阅。', '二、离职时应交还全部文件和设备。'],
]

/** The folders of the HR library, and who holds them where that isn't everybody */
const hrFolders: { mc: string; files: Files; holders?: string[] }[] = [
  {
    mc: '规章制度',
    files: {
      '员工手册.pdf': chinesePdf(handbook),
      '差旅费标准.txt':
        '差旅费标准\n\n一、交通：高铁二等座，飞机经济舱。\n二、住宿：每晚不超过500元。\n三、伙食补助：每天100元。\n',
    },
  },
  {
    mc: '入职指引',
    files: {
      '办公区平面图.svg': floorPlan(['前台', '会议室', '人力资源部', '财务部', '总裁办', '茶水间']),
      '转正申请表.docx': wordDocument(['转正申请表', '姓名：', '部门：', '试用期工作总结：']),
    },
  },
  {
    mc: '薪酬与考核',
    files: { '绩效考核办法.pdf': chinesePdf([['绩效考核办法', '部门经理每季度对照工作计划，对本部门员工进行考评。']]) },
    holders: ['lizhiqiang', 'gumingyuan', 'sunlihua', 'xuwenbin'],
  },
]

const idsOf = (people: string[]) => people.map((dlm) => person(dlm).yhm).join()

function copyInto(directory: string, files: Files) {
  for (const [name, content] of Object.entries(files)) writeFileSync(join(directory, name), content)
}

export const hrLibrary: Work = async ({ office, as }) => {
  const keeper = as('sunlihua')
  const dlyhm = keeper.key
  const everybody = staffOptions(office.db).map(({ yhm }) => yhm)

  for (const [index, { mc, files, holders }] of hrFolders.entries()) {
    const ggid = (await keeper.call('rs/wjglx', 'add', { mc, sx: index + 1, dlyhm })).slice(2)
    copyInto(join(office.folder, 'rswjfj', `${ggid} ${mc}`), files)
    await keeper.call('rs/wjglx', 'setwjyhmqx', {
      dlyhm,
      lmid: ggid,
      yhmstr: holders ? idsOf(holders) : everybody.join(),
    })
    for (const reader of (holders?.slice(0, 2) ?? ['wangfang', 'liuyang', 'zhangwei', 'wangfang']).map(as)) {
      for (const { wjid } of await reader.call('rs/wjglx', 'wjfjcx', { ssggid: ggid })) {
        await reader.call('rs/wjglx', 'wjfjckjl', { wjid, dlyhm: reader.key })
      }
    }
  }
}

const archiveOf = (product: string): Record<string, Files> => ({
  合同文件: {
    '基金合同.pdf': chinesePdf([
      [`${product}基金合同`, '本合同由基金管理人、基金托管人和投资者共同订立，约定各方的权利和义务。'],
      ['风险揭示', '基金有风险，过往业绩不代表未来表现。投资者应在了解产品之后，自行作出投资决定。'],
    ]),
    '补充协议.docx': wordDocument([`${product}补充协议`, '经各方协商一致，调整基金的开放日。']),
  },
  备案材料: {
    '备案证明.png': paper,
    '材料清单.txt': `${product}备案材料\n\n一、基金合同\n二、托管协议\n三、备案证明\n`,
  },
})

export const archive: Work = async ({ office, as }) => {
  const keeper = as('linxiao')
  const reader = as('wangfang')
  const dlyhm = keeper.key
  const yhmstr = idsOf(['wangfang', 'zhulin', 'gumingyuan', 'linxiao', 'xuwenbin'])
  const oldest = (await keeper.call('wd/wjglx', 'bfmccx', {})).reverse().slice(0, 2)

  for (const [index, { cpid, jbxx_cpmc }] of oldest.entries()) {
    await keeper.call('wd/wjglx', 'add', { mc: jbxx_cpmc, sx: index + 1, id: cpid, dlyhm })
    await keeper.call('wd/wjglx', 'setwjyhmqx', { dlyhm, lmid: cpid, yhmstr })
    for (const [place, [mc, files]] of Object.entries(archiveOf(jbxx_cpmc)).entries()) {
      const ggid = (await keeper.call('wd/wjglx', 'add2j', { mc, sx: place + 1, ssggid: cpid, dlyhm })).slice(2)
      copyInto(join(office.folder, 'wdwjfj', `${ggid} ${jbxx_cpmc}-${mc}`), files)
      await keeper.call('wd/wjglx', 'setwjyhmqx2j', { dlyhm, lmid: ggid, yhmstr })
      for (const { wjid, wjmc } of await keeper.call('wd/wjglx', 'wjfjcx', { ssggid: ggid })) {
        // Nobody holds the supplement, so it is read from the product's record alone.
        if (wjmc.startsWith('补充协议')) continue
        await keeper.call('wd/wjglx', 'setwjyhmqx3j', { dlyhm, lmid: wjid, yhmstr })
        await reader.call('wd/wjglx', 'wjfjckjl', { wjid, dlyhm: reader.key })
      }
    }
  }
}
