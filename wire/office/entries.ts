/*
 * Describes the phone's menu as plain data: a tab holds sections, a section holds entries, and an
 * entry names its screen and the conditions under which it is seen. The conditions are only stated
 * here; whoever reads the table has to apply `lmid` and `only`. Readers that need the headings
 * take `sections`, while those that look for a column or a type code take the flat list of
 * `entriesOf`. Everything is built once when the module loads, and `entriesOf` returns a new array
 * of the same entry objects, so a change to one of them would reach every reader.
 */
import * as Column from './columns'

/**
 * The entries of the five tab homes: what the phone shows, what the server grants by column and counts
 * by type code. Titles stand as they are shown, blanks included.
 */
export interface Entry {
  /**
   * Not a key. In gr, 个人信息 stands twice, as `gr-grxx` for employees and as `gr-khxx` for
   * customers, and 季度计划 recurs under each kind of plan. Nor is the spelling uniform: the monthly
   * plan is "月 计 划" in most sections but "月计划" among the department plans of yy and the group
   * plans of sp. A comparison of titles would therefore miss some entries and confuse others; use
   * `lmid` or `lx` where the entry has one.
   */
  title: string
  /** File below the folder of pictures */
  picture: string
  /** Screen, relative to the tab's folder */
  src: string
  /**
   * Values that go with `src`, needed where one screen serves several entries. The five entries
   * with `src: 'zgld'` differ in it: `lx` is "qj", "bq", "jb", "bx" or "yz", and `lxmc` is the
   * word for it. So `src` alone does not identify an entry, and a link made without the query
   * would lose which kind is meant. The `lx` in here is not the type code `lx` of the entry: leave
   * is "qj" here, while its count is "qjxx". Values are strings, even a key such as `id: '101'`.
   */
  query?: Record<string, string>
  /** Column that a user must hold to see the entry */
  lmid?: number
  /** Type code of the count shown on the entry */
  lx?: string
  /** Shown to employees or to customers only */
  only?: 'yg' | 'kh'
}

/**
 * A section has no condition of its own, so whether anything of it is to be seen follows from its
 * entries. Take a customer on gr: 我的 leaves him three entries (`gr-khxx`, `gr-xgmm`, `gr-zxxt`),
 * 人事 one (`rs-zzjgkh`) and 信息 one (`tz-tzck`), but 财务 and 员工计划 none, since all of theirs are for
 * employees. Whoever draws the sections has to reckon with such empty ones after filtering.
 */
export interface Section {
  /**
   * Unique within its tab but not beyond it: 人事 and 财务 each head a section in gr, yy, sp and cx.
   * It carries meaning for the plans, whose entries are titled by period alone: in yy, 季度计划 stands
   * under 集团计划, 公司计划 and 部门计划, and only the heading tells a user which is which. `entriesOf` drops
   * this heading, so code that works on the flat list must tell them apart by column or type code,
   * here 6112, 6124 and 6136.
   */
  title: string
  /**
   * Order matters, as `entriesOf` keeps it, section after section. The conditions of an entry add
   * up: 印章申请 asks for an employee who also holds `Column.sealApplicants`. An entry with neither
   * `lmid` nor `only` is for everybody who is signed in, which holds for 修改密码, 注销系统 and 通知查看.
   * Those without `lmid` all stand in gr; in the other four tabs each entry names a column, so
   * leaving it out of a new one there would open that entry to everybody.
   */
  entries: Entry[]
}

/**
 * Key of both `tabNames` and `sections`. As both are a `Record` over it, a further tab does not
 * compile until it has a name and its sections. The tab is also part of a screen's address,
 * because `src` is relative to the tab's folder: `rs-zzjg` in gr and `rs-zzjg` in cx are told
 * apart by the tab alone. Keep the tab at hand when an entry is taken out of its list, for the
 * entry itself does not name it.
 */
export type Tab = 'gr' | 'yy' | 'sp' | 'cx' | 'xt'

/**
 * The order of the keys counts, not just the names: `tabs` is read from it. JavaScript keeps
 * string keys such as these in the order in which they are written, so moving `sp` before `yy`
 * here would move it in `tabs` too, whereas the order of the keys in `sections` has no such
 * effect.
 */
export const tabNames: Record<Tab, string> = { gr: '个人', yy: '应用', sp: '审批', cx: '查询', xt: '系统' }
/**
 * Gives gr, yy, sp, cx, xt. `Object.keys` is typed as `string[]`, hence the cast; it holds because
 * the type of `tabNames` demands every tab and its literal admits no other key. To go through the
 * whole menu, take `entriesOf` for each of these.
 */
export const tabs = Object.keys(tabNames) as Tab[]

/**
 * No `lmid` and no `lx` occurs twice in the table, so either leads back to one entry at most; keep
 * it so when adding one. Counts stand in gr, yy and sp, none in cx or xt. The plans name their
 * columns by number. Group, company and department plans take them in blocks of four periods: 6111
 * to 6114 in yy, 6115 to 6118 in sp, 6119 to 6122 in cx, and so on up to 6146. Employee plans
 * alternate instead: 6101 approves the weekly plan, 6102 queries it, 6103 approves the monthly
 * one.
 */
export const sections: Record<Tab, Section[]> = {
  gr: [
    {
      title: '我的',
      entries: [
        { title: '个人信息', picture: 'gr/grxx.png', src: 'gr-grxx', only: 'yg', lx: 'grxx' },
        { title: '待办事宜', picture: 'cw/jcsj.png', src: 'gr-dbsy', only: 'yg' },
        { title: '岗位职责', picture: 'xt/gw.png', src: 'gr-gwzz', only: 'yg' },
        { title: '个人信息', picture: 'gr/grxx.png', src: 'gr-khxx', only: 'kh' },
        { title: '修改密码', picture: 'gr/xgmm.png', src: 'gr-xgmm' },
        { title: '注销系统', picture: 'gr/zxxt.png', src: 'gr-zxxt' },
      ],
    },
    {
      title: '人事',
      entries: [
        { title: '考勤公示', picture: 'cw/jcsj.png', src: 'rs-kqgs', only: 'yg' },
        { title: '考勤签到', picture: 'rs/kq.png', src: 'rs-kqqd', only: 'yg' },
        { title: '请假申请', picture: 'rs/qj.png', src: 'rs-qjsq', only: 'yg', lx: 'qjxx' },
        { title: '加班申请', picture: 'rs/jb.png', src: 'rs-jbsq', only: 'yg', lx: 'jbxx' },
        {
          title: '印章申请',
          picture: 'gr/yz.png',
          src: 'rs-yzsq',
          lmid: Column.sealApplicants,
          only: 'yg',
          lx: 'yzxx',
        },
        {
          title: '采购申请',
          picture: 'rs/cg.png',
          src: 'rs-cgsq',
          lmid: Column.purchaseApplicants,
          only: 'yg',
          lx: 'cgxx',
        },
        { title: '车辆申请', picture: 'rs/cl.png', src: 'rs-clsq', only: 'yg', lx: 'clxx' },
        { title: '组织架构', picture: 'xt/bm.png', src: 'rs-zzjg', only: 'yg' },
        { title: '组织架构', picture: 'xt/bm.png', src: 'rs-zzjgkh', only: 'kh' },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知查看', picture: 'tz/tz.png', src: 'tz-tzck', lx: 'tzxx' },
        { title: '公文查看', picture: 'tz/gw.png', src: 'tz-gwck', only: 'yg', lx: 'gwxx' },
      ],
    },
    {
      title: '财务',
      entries: [{ title: '报销申请', picture: 'xt/xt1.png', src: 'cw-bxsq', only: 'yg', lx: 'bxxx' }],
    },
    {
      title: '员工计划',
      entries: [
        { title: '周 计 划', picture: 'jh/gr.png', src: 'jh-zjh', only: 'yg', lx: 'ygzjhxx' },
        { title: '月 计 划', picture: 'jh/gr.png', src: 'jh-yjh', only: 'yg', lx: 'ygyjhxx' },
        { title: '季度计划', picture: 'jh/gr.png', src: 'jh-jdjh', only: 'yg', lx: 'ygjdjhxx' },
        { title: '半年计划', picture: 'jh/gr.png', src: 'jh-bnjh', only: 'yg', lx: 'ygbnjhxx' },
        { title: '年度计划', picture: 'jh/gr.png', src: 'jh-qnjh', only: 'yg', lx: 'ygqnjhxx' },
      ],
    },
  ],
  yy: [
    {
      title: '人事',
      entries: [
        { title: '考勤天数', picture: 'rs/qj.png', src: 'rs-kqts', lmid: Column.workingDays },
        { title: '考勤时间', picture: 'rs/qj.png', src: 'rs-kqsj', lmid: Column.workingTimes },
        { title: '常用位置', picture: 'rs/kq.png', src: 'rs-cydz', lmid: Column.commonPositions },
        { title: '司机应答', picture: 'rs/cl.png', src: 'rs-sjyd', lmid: Column.drivers, lx: 'jsyxx' },
        { title: '印章完成', picture: 'gr/yz.png', src: 'rs-yzwc', lmid: Column.sealKeepers, lx: 'yzqdxx' },
        { title: '采购完成', picture: 'rs/cg.png', src: 'rs-cgwc', lmid: Column.purchasers, lx: 'cgwcxx' },
        {
          title: '指定采购完成',
          picture: 'rs/cg.png',
          src: 'rs-zdcgwc',
          lmid: Column.designatedPurchasers,
          lx: 'zdcgwcxx',
        },
        { title: '文件管理', picture: 'wd/wd.png', src: 'rs-wjgl', lmid: Column.libraryKeepers },
        { title: '文件权限', picture: 'tz/gwqx.png', src: 'rs-wjqx', lmid: Column.libraryGranters },
        { title: '文件查看', picture: 'cw/jcsj.png', src: 'rs-wjck', lmid: Column.libraryReaders },
        { title: '考勤类别', picture: 'rs/kq.png', src: 'rs-kqlb', lmid: Column.attendanceCategories },
        { title: '未打卡说明', picture: 'rs/kq.png', src: 'rs-kqbq', lmid: Column.explainers, lx: 'kqbqxx' },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知管理全', picture: 'tz/tz.png', src: 'tz-tzgl', lmid: Column.noticeKeepers },
        { title: '公文类别', picture: 'tz/gwlb.png', src: 'tz-gwlb', lmid: Column.documentCategories },
        { title: '公文管理全', picture: 'tz/gw.png', src: 'tz-gwgl', lmid: Column.documentKeepers },
        { title: '员工通知', picture: 'tz/tz.png', src: 'tz-tzgldl', lmid: Column.staffNoticeAuthors, lx: 'xxtzspth' },
        {
          title: '客户通知',
          picture: 'tz/tz.png',
          src: 'tz-khtzgldl',
          lmid: Column.customerNoticeAuthors,
          lx: 'xxtzspthkh',
        },
        { title: '公文管理', picture: 'tz/gw.png', src: 'tz-gwgldl', lmid: Column.documentAuthors },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '产品要素', picture: 'wd/wd.png', src: 'wd-cpgl', lmid: Column.elementWriters, lx: 'wdcpxx' },
        { title: '合同要素', picture: 'wd/wd.png', src: 'wd-htgl', lmid: Column.contractWriters, lx: 'wdhtxx' },
        { title: '账户信息', picture: 'wd/wd.png', src: 'wd-zhgl', lmid: Column.accountWriters, lx: 'wdzhxx' },
        { title: '产品要素权限', picture: 'tz/gwqx.png', src: 'wd-wdqx', lmid: Column.productGranters },
        { title: '产品要素汇总', picture: 'cw/jcsj.png', src: 'wd-wdck', lmid: Column.productSummary },
        { title: '数据交互', picture: 'wd/wd.png', src: 'wd-wjgl', lmid: Column.archiveKeepers },
        { title: '档案授权', picture: 'tz/gwqx.png', src: 'wd-wjqx', lmid: Column.archiveGranters },
        { title: '档案查看', picture: 'cw/jcsj.png', src: 'wd-wjck', lmid: Column.archiveReaders },
        { title: '产品要素申请', picture: 'wd/wd.png', src: 'wd-wdsq', lmid: Column.accessApplicants, lx: 'wdsqxx' },
        { title: '产品要素查看', picture: 'cw/jcsj.png', src: 'wd-wdsqck', lmid: Column.grantedProducts },
        { title: '清算日提醒人', picture: 'xt/yg.png', src: 'wd-qsrtxr', lmid: Column.reminderSettings },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '公司设置', picture: 'xt/bm.png', src: 'cw-fgsgl', lmid: Column.costBranchSettings },
        { title: '审批人设置', picture: 'xt/yg.png', src: 'cw-cbgl-spr', lmid: Column.costReviewerSettings },
        { title: '成本录入', picture: 'cw/bx.png', src: 'cw-cbgl', lmid: Column.costClerks, lx: 'cbxx' },
        { title: '报销出纳管理', picture: 'xt/xt1.png', src: 'cw-bxcn', lmid: Column.cashiers, lx: 'bxcnxx' },
        { title: '成本审批', picture: 'cw/bx.png', src: 'cw-fgscb', lmid: Column.branchHeads, lx: 'fgscbxx' },
        { title: '成本付款', picture: 'cw/bx.png', src: 'cw-cbgl-cbfk', lmid: Column.costPayers, lx: 'cbfkxx' },
        { title: '成本回签', picture: 'cw/bx.png', src: 'cw-cbgl-cbhq', lmid: Column.costSigners, lx: 'cbfkhqxx' },
        { title: '设置录入者', picture: 'xt/yg.png', src: 'cw-cbgl-lrr', lmid: Column.costClerkSettings },
      ],
    },
    {
      title: '集团计划',
      entries: [
        { title: '月 计 划', picture: 'jh/mhjt.png', src: 'jh-jtyjh', lmid: 6111, lx: 'jtyjhxx' },
        { title: '季度计划', picture: 'jh/mhjt.png', src: 'jh-jtjdjh', lmid: 6112, lx: 'jtjdjhxx' },
        { title: '半年计划', picture: 'jh/mhjt.png', src: 'jh-jtbnjh', lmid: 6113, lx: 'jtbnjhxx' },
        { title: '年度计划', picture: 'jh/mhjt.png', src: 'jh-jtqnjh', lmid: 6114, lx: 'jtqnjhxx' },
      ],
    },
    {
      title: '公司计划',
      entries: [
        { title: '月 计 划', picture: 'jh/gs.png', src: 'jh-gsyjh', lmid: 6123, lx: 'gsyjhxx' },
        { title: '季度计划', picture: 'jh/gs.png', src: 'jh-gsjdjh', lmid: 6124, lx: 'gsjdjhxx' },
        { title: '半年计划', picture: 'jh/gs.png', src: 'jh-gsbnjh', lmid: 6125, lx: 'gsbnjhxx' },
        { title: '年度计划', picture: 'jh/gs.png', src: 'jh-gsqnjh', lmid: 6126, lx: 'gsqnjhxx' },
      ],
    },
    {
      title: '部门计划',
      entries: [
        { title: '月计划', picture: 'jh/bm.png', src: 'jh-bmyjh', lmid: 6135, lx: 'bmyjhxx' },
        { title: '季度计划', picture: 'jh/bm.png', src: 'jh-bmjdjh', lmid: 6136, lx: 'bmjdjhxx' },
        { title: '半年计划', picture: 'jh/bm.png', src: 'jh-bmbnjh', lmid: 6137, lx: 'bmbnjhxx' },
        { title: '年度计划', picture: 'jh/bm.png', src: 'jh-bmqnjh', lmid: 6138, lx: 'bmqnjhxx' },
      ],
    },
  ],
  sp: [
    {
      title: '人事',
      entries: [
        { title: '员工审批', picture: 'rs/ygsp.png', src: 'rs-ygsp', lmid: Column.detailsReviewers, lx: 'ygsp' },
        { title: '请假审批', picture: 'rs/qj.png', src: 'rs-qjsp', lmid: Column.leaveApprovers, lx: 'qjsp' },
        { title: '加班审批', picture: 'rs/jb.png', src: 'rs-jbsp', lmid: Column.overtimeApprovers, lx: 'jbsp' },
        { title: '车辆审批', picture: 'rs/cl.png', src: 'rs-clsp', lmid: Column.vehicleApprovers, lx: 'clsp' },
        { title: '印章审批', picture: 'gr/yz.png', src: 'rs-yzsp', lmid: Column.sealApprovers, lx: 'yzsp' },
        { title: '采购审批', picture: 'rs/cg.png', src: 'rs-cgsp', lmid: Column.purchaseApprovers, lx: 'cgsp' },
        {
          title: '未打卡审批',
          picture: 'rs/kq.png',
          src: 'rs-kqbqsp',
          lmid: Column.explanationApprovers,
          lx: 'kqbqsp',
        },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知审批', picture: 'tz/tz.png', src: 'tz-tzsp', lmid: Column.noticeApprovers, lx: 'xxtzsp' },
        { title: '公文审批', picture: 'tz/gw.png', src: 'gw-gwsp', lmid: Column.documentApprovers, lx: 'xxgwsp' },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '产品审批', picture: 'wd/wd.png', src: 'wd-cpsp', lmid: Column.elementApprovers, lx: 'cpxxsp' },
        { title: '产品终审', picture: 'wd/wd.png', src: 'wd-cpzs', lmid: Column.elementReviewers, lx: 'cpxxsp2' },
        { title: '合同审批', picture: 'wd/wd.png', src: 'wd-htsp', lmid: Column.contractApprovers, lx: 'htxxsp' },
        { title: '合同终审', picture: 'wd/wd.png', src: 'wd-htzs', lmid: Column.contractReviewers, lx: 'htxxsp2' },
        { title: '账户审批', picture: 'wd/wd.png', src: 'wd-zhsp', lmid: Column.accountApprovers, lx: 'zhxxsp' },
        { title: '账户终审', picture: 'wd/wd.png', src: 'wd-zhzs', lmid: Column.accountReviewers, lx: 'zhxxsp2' },
        { title: '申请审批', picture: 'wd/wd.png', src: 'wd-wdsqsp', lmid: Column.accessApprovers, lx: 'wdsqsp' },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '成本复核', picture: 'cw/bx.png', src: 'cw-cbsp', lmid: Column.costReviewers, lx: 'cbsp' },
        { title: '报销审批', picture: 'xt/xt1.png', src: 'cw-bxsp', lmid: Column.claimApprovers, lx: 'bxsp' },
        { title: '报销终审', picture: 'xt/xt1.png', src: 'cw-bxzs', lmid: Column.claimFinalApprovers, lx: 'bxzssp' },
        {
          title: '成本付款审批',
          picture: 'cw/bx.png',
          src: 'cw-cbgl-fksh',
          lmid: Column.costPaymentApprovers,
          lx: 'cbfksp',
        },
        {
          title: '报销付款审批',
          picture: 'xt/xt1.png',
          src: 'cw-bxgl-fksh',
          lmid: Column.claimPaymentApprovers,
          lx: 'bxfksp',
        },
      ],
    },
    {
      title: '集团计划',
      entries: [
        { title: '月计划', picture: 'jh/mhjt.png', src: 'jh-jtyjhsp', lmid: 6115, lx: 'jtyjhsp' },
        { title: '季度计划', picture: 'jh/mhjt.png', src: 'jh-jtjdjhsp', lmid: 6116, lx: 'jtjdjhsp' },
        { title: '半年计划', picture: 'jh/mhjt.png', src: 'jh-jtbnjhsp', lmid: 6117, lx: 'jtbnjhsp' },
        { title: '年度计划', picture: 'jh/mhjt.png', src: 'jh-jtqnjhsp', lmid: 6118, lx: 'jtqnjhsp' },
      ],
    },
    {
      title: '公司计划',
      entries: [
        { title: '月 计 划', picture: 'jh/gs.png', src: 'jh-gsyjhsp', lmid: 6127, lx: 'gsyjhsp' },
        { title: '季度计划', picture: 'jh/gs.png', src: 'jh-gsjdjhsp', lmid: 6128, lx: 'gsjdjhsp' },
        { title: '半年计划', picture: 'jh/gs.png', src: 'jh-gsbnjhsp', lmid: 6129, lx: 'gsbnjhsp' },
        { title: '年度计划', picture: 'jh/gs.png', src: 'jh-gsqnjhsp', lmid: 6130, lx: 'gsqnjhsp' },
      ],
    },
    {
      title: '部门计划',
      entries: [
        { title: '月 计 划', picture: 'jh/bm.png', src: 'jh-bmyjhsp', lmid: 6139, lx: 'bmyjhsp' },
        { title: '季度计划', picture: 'jh/bm.png', src: 'jh-bmjdjhsp', lmid: 6140, lx: 'bmjdjhsp' },
        { title: '半年计划', picture: 'jh/bm.png', src: 'jh-bmbnjhsp', lmid: 6141, lx: 'bmbnjhsp' },
        { title: '年度计划', picture: 'jh/bm.png', src: 'jh-bmqnjhsp', lmid: 6142, lx: 'bmqnjhsp' },
      ],
    },
    {
      title: '员工计划',
      entries: [
        { title: '周 计 划', picture: 'jh/gr.png', src: 'jh-zjhsp', lmid: 6101, lx: 'ygzjhsp' },
        { title: '月 计 划', picture: 'jh/gr.png', src: 'jh-yjhsp', lmid: 6103, lx: 'ygyjhsp' },
        { title: '季度计划', picture: 'jh/gr.png', src: 'jh-jdjhsp', lmid: 6105, lx: 'ygjdjhsp' },
        { title: '半年计划', picture: 'jh/gr.png', src: 'jh-bnjhsp', lmid: 6107, lx: 'ygbnjhsp' },
        { title: '年度计划', picture: 'jh/gr.png', src: 'jh-qnjhsp', lmid: 6109, lx: 'ygqnjhsp' },
      ],
    },
  ],
  cx: [
    {
      title: '人事',
      entries: [
        { title: '考勤查询', picture: 'rs/kq.png', src: 'rs-kqcx-yg', lmid: Column.attendanceQuery },
        { title: '在岗员工', picture: 'xt/yg.png', src: 'rs-zgygcxtj', lmid: Column.presentStaffQuery },
        { title: '离岗员工', picture: 'xt/lg.png', src: 'rs-lgyg', lmid: Column.departedStaffQuery },
        { title: '部门员工', picture: 'xt/yg.png', src: 'rs-bmygcxtj', lmid: Column.unitStaffQuery },
        { title: '组织架构', picture: 'xt/bm.png', src: 'rs-zzjg', lmid: Column.staffChart },
        { title: '生日榜单', picture: 'gr/ygsr.png', src: 'rs-ygsr', lmid: Column.birthdayBoard },
        { title: '请假查询', picture: 'rs/qj.png', src: 'rs-qjcx', lmid: Column.leaveQuery },
        { title: '加班查询', picture: 'rs/jb.png', src: 'rs-jbcx', lmid: Column.overtimeQuery },
        { title: '车辆使用', picture: 'rs/cl.png', src: 'rs-clsy', lmid: Column.vehicleQuery },
        { title: '印章使用', picture: 'gr/yz.png', src: 'rs-yzsy', lmid: Column.sealQuery },
        { title: '采购物品', picture: 'rs/cg.png', src: 'rs-cgwp', lmid: Column.purchaseQuery },
        { title: '日志查询', picture: 'cw/jcsj.png', src: 'rs-rzcx', lmid: Column.logQuery },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知查询', picture: 'tz/tz.png', src: 'tz-tzcx', lmid: Column.noticeQuery },
        { title: '公文查询', picture: 'tz/gw.png', src: 'tz-gwcx', lmid: Column.documentQuery },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '文档查询', picture: 'wd/wd.png', src: 'wd-wdcxtj', lmid: Column.productQuery },
        { title: '清算日榜单', picture: 'wd/wd.png', src: 'wd-qsrbd', lmid: Column.settlementBoard },
        { title: '开放日榜单', picture: 'wd/wd.png', src: 'wd-kfrbd', lmid: Column.openDayBoard },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '成本查询', picture: 'cw/bx.png', src: 'cw-cbcx', lmid: Column.costQuery },
        { title: '报销查询', picture: 'xt/xt1.png', src: 'cw-bxcx', lmid: Column.claimQuery },
      ],
    },
    {
      title: '集团计划',
      entries: [
        { title: '月 计 划', picture: 'jh/mhjt.png', src: 'jh-jtyjhcx', lmid: 6119 },
        { title: '季度计划', picture: 'jh/mhjt.png', src: 'jh-jtjdjhcx', lmid: 6120 },
        { title: '半年计划', picture: 'jh/mhjt.png', src: 'jh-jtbnjhcx', lmid: 6121 },
        { title: '年度计划', picture: 'jh/mhjt.png', src: 'jh-jtqnjhcx', lmid: 6122 },
      ],
    },
    {
      title: '公司计划',
      entries: [
        { title: '月 计 划', picture: 'jh/gs.png', src: 'jh-gsyjhcx', lmid: 6131 },
        { title: '季度计划', picture: 'jh/gs.png', src: 'jh-gsjdjhcx', lmid: 6132 },
        { title: '半年计划', picture: 'jh/gs.png', src: 'jh-gsbnjhcx', lmid: 6133 },
        { title: '年度计划', picture: 'jh/gs.png', src: 'jh-gsqnjhcx', lmid: 6134 },
      ],
    },
    {
      title: '部门计划',
      entries: [
        { title: '月 计 划', picture: 'jh/bm.png', src: 'jh-bmyjhcx', lmid: 6143 },
        { title: '季度计划', picture: 'jh/bm.png', src: 'jh-bmjdjhcx', lmid: 6144 },
        { title: '半年计划', picture: 'jh/bm.png', src: 'jh-bmbnjhcx', lmid: 6145 },
        { title: '年度计划', picture: 'jh/bm.png', src: 'jh-bmqnjhcx', lmid: 6146 },
      ],
    },
    {
      title: '员工计划',
      entries: [
        { title: '周 计 划', picture: 'jh/gr.png', src: 'jh-zjhcx', lmid: 6102 },
        { title: '月 计 划', picture: 'jh/gr.png', src: 'jh-yjhcx', lmid: 6104 },
        { title: '季度计划', picture: 'jh/gr.png', src: 'jh-jdjhcx', lmid: 6106 },
        { title: '半年计划', picture: 'jh/gr.png', src: 'jh-bnjhcx', lmid: 6108 },
        { title: '年度计划', picture: 'jh/gr.png', src: 'jh-qnjhcx', lmid: 6110 },
      ],
    },
  ],
  xt: [
    {
      title: '',
      entries: [
        {
          title: '部门管理',
          picture: 'xt/bm.png',
          src: 'bmgl',
          query: { mc: '沐禾集团', id: '101' },
          lmid: Column.unitSettings,
        },
        { title: '部门设岗', picture: 'xt/gw.png', src: 'bmgw', lmid: Column.postSettings },
        { title: '岗位职责', picture: 'xt/gw.png', src: 'bmgwzz', lmid: Column.dutyWriters },
        { title: '企业员工', picture: 'xt/yg.png', src: 'qyyg', lmid: Column.administrators },
        { title: '员工管理', picture: 'xt/yg.png', src: 'qyyggl', lmid: Column.staffKeepers },
        { title: '部门员工', picture: 'xt/yg.png', src: 'bmyg', lmid: Column.unitAdministrators },
        { title: '证书管理', picture: 'cw/jcsj.png', src: 'zsgl', lmid: Column.certificateSettings },
        { title: '栏目权限', picture: 'tz/gwqx.png', src: 'lmqx', lmid: Column.columnGranters },
        { title: '主管部门', picture: 'xt/zgbm.png', src: 'zgbm-yg', lmid: Column.supervisionSettings },
        { title: '集团计划审批', picture: 'xt/yg.png', src: 'jtjh-spr', lmid: Column.groupPlanSettings },
        { title: '公司计划权限', picture: 'tz/gwqx.png', src: 'gsjh-qx', lmid: Column.companyPlanSettings },
        { title: '车辆管理', picture: 'rs/cl.png', src: 'clgl', lmid: Column.carSettings },
        { title: '驾 驶 员', picture: 'gr/grxx.png', src: 'jsygl', lmid: Column.driverSettings },
        { title: '报销类别', picture: 'cw/bx.png', src: 'bxlb', lmid: Column.expenseCategories },
        { title: '采购类别', picture: 'rs/cg.png', src: 'cglb', lmid: Column.purchaseCategories },
        { title: '印章类别', picture: 'gr/yz.png', src: 'yzlb', lmid: Column.sealCategories },
        { title: '报销审批人', picture: 'xt/yg.png', src: 'bx-spr', lmid: Column.claimApproverSettings },
        { title: '客户类别', picture: 'xt/lg.png', src: 'khlb', lmid: Column.customerCategories },
        { title: '客户管理', picture: 'xt/lg.png', src: 'khgl', lmid: Column.customerKeepers },
        { title: '栏目分配', picture: 'tz/gwqx.png', src: 'lmfp', lmid: Column.columnDistributors },
        {
          title: '请假主管领导',
          picture: 'xt/yg.png',
          src: 'zgld',
          query: { lx: 'qj', lxmc: '请假' },
          lmid: Column.leaveLeaderSettings,
        },
        {
          title: '未打卡主管',
          picture: 'xt/yg.png',
          src: 'zgld',
          query: { lx: 'bq', lxmc: '未打卡' },
          lmid: Column.explanationLeaderSettings,
        },
        {
          title: '加班主管领导',
          picture: 'xt/yg.png',
          src: 'zgld',
          query: { lx: 'jb', lxmc: '加班' },
          lmid: Column.overtimeLeaderSettings,
        },
        {
          title: '报销主管领导',
          picture: 'xt/yg.png',
          src: 'zgld',
          query: { lx: 'bx', lxmc: '报销' },
          lmid: Column.claimLeaderSettings,
        },
        {
          title: '印章主管领导',
          picture: 'xt/yg.png',
          src: 'zgld',
          query: { lx: 'yz', lxmc: '印章' },
          lmid: Column.sealLeaderSettings,
        },
      ],
    },
  ],
}

/** A tab home's entries, whatever their section. */
export const entriesOf = (tab: Tab): Entry[] => sections[tab].flatMap((section) => section.entries)
