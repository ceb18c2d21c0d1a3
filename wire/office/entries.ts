/**
 * The entries of the five tab homes: what the phone shows, what the server grants by column and counts
 * by type code. Titles stand as they are shown, blanks included.
 */
export interface Entry {
  title: string
  /** File below the folder of pictures */
  picture: string
  /** Screen, relative to the tab's folder */
  src: string
  query?: Record<string, string>
  /** Column that a user must hold to see the entry */
  lmid?: number
  /** Type code of the count shown on the entry */
  lx?: string
  /** Shown to employees or to customers only */
  only?: 'yg' | 'kh'
}

export interface Section {
  title: string
  entries: Entry[]
}

export type Tab = 'gr' | 'yy' | 'sp' | 'cx' | 'xt'

export const tabNames: Record<Tab, string> = { gr: '个人', yy: '应用', sp: '审批', cx: '查询', xt: '系统' }
export const tabs = Object.keys(tabNames) as Tab[]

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
        { title: '印章申请', picture: 'gr/yz.png', src: 'rs-yzsq', lmid: 9001, only: 'yg', lx: 'yzxx' },
        { title: '采购申请', picture: 'rs/cg.png', src: 'rs-cgsq', lmid: 9002, only: 'yg', lx: 'cgxx' },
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
        { title: '考勤天数', picture: 'rs/qj.png', src: 'rs-kqts', lmid: 1110 },
        { title: '考勤时间', picture: 'rs/qj.png', src: 'rs-kqsj', lmid: 1112 },
        { title: '常用位置', picture: 'rs/kq.png', src: 'rs-cydz', lmid: 1113 },
        { title: '司机应答', picture: 'rs/cl.png', src: 'rs-sjyd', lmid: 1115, lx: 'jsyxx' },
        { title: '印章完成', picture: 'gr/yz.png', src: 'rs-yzwc', lmid: 1117, lx: 'yzqdxx' },
        { title: '采购完成', picture: 'rs/cg.png', src: 'rs-cgwc', lmid: 1118, lx: 'cgwcxx' },
        { title: '指定采购完成', picture: 'rs/cg.png', src: 'rs-zdcgwc', lmid: 1119, lx: 'zdcgwcxx' },
        { title: '文件管理', picture: 'wd/wd.png', src: 'rs-wjgl', lmid: 1121 },
        { title: '文件权限', picture: 'tz/gwqx.png', src: 'rs-wjqx', lmid: 1122 },
        { title: '文件查看', picture: 'cw/jcsj.png', src: 'rs-wjck', lmid: 1123 },
        { title: '考勤类别', picture: 'rs/kq.png', src: 'rs-kqlb', lmid: 1127 },
        { title: '未打卡说明', picture: 'rs/kq.png', src: 'rs-kqbq', lmid: 1128, lx: 'kqbqxx' },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知管理全', picture: 'tz/tz.png', src: 'tz-tzgl', lmid: 2108 },
        { title: '公文类别', picture: 'tz/gwlb.png', src: 'tz-gwlb', lmid: 3101 },
        { title: '公文管理全', picture: 'tz/gw.png', src: 'tz-gwgl', lmid: 3103 },
        { title: '员工通知', picture: 'tz/tz.png', src: 'tz-tzgldl', lmid: 2107, lx: 'xxtzspth' },
        { title: '客户通知', picture: 'tz/tz.png', src: 'tz-khtzgldl', lmid: 2111, lx: 'xxtzspthkh' },
        { title: '公文管理', picture: 'tz/gw.png', src: 'tz-gwgldl', lmid: 3102 },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '产品要素', picture: 'wd/wd.png', src: 'wd-cpgl', lmid: 4114, lx: 'wdcpxx' },
        { title: '合同要素', picture: 'wd/wd.png', src: 'wd-htgl', lmid: 4115, lx: 'wdhtxx' },
        { title: '账户信息', picture: 'wd/wd.png', src: 'wd-zhgl', lmid: 4116, lx: 'wdzhxx' },
        { title: '产品要素权限', picture: 'tz/gwqx.png', src: 'wd-wdqx', lmid: 4117 },
        { title: '产品要素汇总', picture: 'cw/jcsj.png', src: 'wd-wdck', lmid: 4118 },
        { title: '数据交互', picture: 'wd/wd.png', src: 'wd-wjgl', lmid: 1124 },
        { title: '档案授权', picture: 'tz/gwqx.png', src: 'wd-wjqx', lmid: 1125 },
        { title: '档案查看', picture: 'cw/jcsj.png', src: 'wd-wjck', lmid: 1126 },
        { title: '产品要素申请', picture: 'wd/wd.png', src: 'wd-wdsq', lmid: 4122, lx: 'wdsqxx' },
        { title: '产品要素查看', picture: 'cw/jcsj.png', src: 'wd-wdsqck', lmid: 4123 },
        { title: '清算日提醒人', picture: 'xt/yg.png', src: 'wd-qsrtxr', lmid: 4125 },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '公司设置', picture: 'xt/bm.png', src: 'cw-fgsgl', lmid: 4109 },
        { title: '审批人设置', picture: 'xt/yg.png', src: 'cw-cbgl-spr', lmid: 4112 },
        { title: '成本录入', picture: 'cw/bx.png', src: 'cw-cbgl', lmid: 4110, lx: 'cbxx' },
        { title: '报销出纳管理', picture: 'xt/xt1.png', src: 'cw-bxcn', lmid: 1116, lx: 'bxcnxx' },
        { title: '成本审批', picture: 'cw/bx.png', src: 'cw-fgscb', lmid: 4119, lx: 'fgscbxx' },
        { title: '成本付款', picture: 'cw/bx.png', src: 'cw-cbgl-cbfk', lmid: 4121, lx: 'cbfkxx' },
        { title: '成本回签', picture: 'cw/bx.png', src: 'cw-cbgl-cbhq', lmid: 1120, lx: 'cbfkhqxx' },
        { title: '设置录入者', picture: 'xt/yg.png', src: 'cw-cbgl-lrr', lmid: 4124 },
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
        { title: '员工审批', picture: 'rs/ygsp.png', src: 'rs-ygsp', lmid: 1101, lx: 'ygsp' },
        { title: '请假审批', picture: 'rs/qj.png', src: 'rs-qjsp', lmid: 1108, lx: 'qjsp' },
        { title: '加班审批', picture: 'rs/jb.png', src: 'rs-jbsp', lmid: 1105, lx: 'jbsp' },
        { title: '车辆审批', picture: 'rs/cl.png', src: 'rs-clsp', lmid: 1114, lx: 'clsp' },
        { title: '印章审批', picture: 'gr/yz.png', src: 'rs-yzsp', lmid: 6155, lx: 'yzsp' },
        { title: '采购审批', picture: 'rs/cg.png', src: 'rs-cgsp', lmid: 6156, lx: 'cgsp' },
        { title: '未打卡审批', picture: 'rs/kq.png', src: 'rs-kqbqsp', lmid: 6158, lx: 'kqbqsp' },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知审批', picture: 'tz/tz.png', src: 'tz-tzsp', lmid: 6157, lx: 'xxtzsp' },
        { title: '公文审批', picture: 'tz/gw.png', src: 'gw-gwsp', lmid: 6162, lx: 'xxgwsp' },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '产品审批', picture: 'wd/wd.png', src: 'wd-cpsp', lmid: 6149, lx: 'cpxxsp' },
        { title: '产品终审', picture: 'wd/wd.png', src: 'wd-cpzs', lmid: 6150, lx: 'cpxxsp2' },
        { title: '合同审批', picture: 'wd/wd.png', src: 'wd-htsp', lmid: 6151, lx: 'htxxsp' },
        { title: '合同终审', picture: 'wd/wd.png', src: 'wd-htzs', lmid: 6152, lx: 'htxxsp2' },
        { title: '账户审批', picture: 'wd/wd.png', src: 'wd-zhsp', lmid: 6153, lx: 'zhxxsp' },
        { title: '账户终审', picture: 'wd/wd.png', src: 'wd-zhzs', lmid: 6154, lx: 'zhxxsp2' },
        { title: '申请审批', picture: 'wd/wd.png', src: 'wd-wdsqsp', lmid: 6159, lx: 'wdsqsp' },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '成本复核', picture: 'cw/bx.png', src: 'cw-cbsp', lmid: 4113, lx: 'cbsp' },
        { title: '报销审批', picture: 'xt/xt1.png', src: 'cw-bxsp', lmid: 6147, lx: 'bxsp' },
        { title: '报销终审', picture: 'xt/xt1.png', src: 'cw-bxzs', lmid: 6148, lx: 'bxzssp' },
        { title: '成本付款审批', picture: 'cw/bx.png', src: 'cw-cbgl-fksh', lmid: 4120, lx: 'cbfksp' },
        { title: '报销付款审批', picture: 'xt/xt1.png', src: 'cw-bxgl-fksh', lmid: 6161, lx: 'bxfksp' },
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
        { title: '考勤查询', picture: 'rs/kq.png', src: 'rs-kqcx-yg', lmid: 7106 },
        { title: '在岗员工', picture: 'xt/yg.png', src: 'rs-zgygcxtj', lmid: 7103 },
        { title: '离岗员工', picture: 'xt/lg.png', src: 'rs-lgyg', lmid: 7107 },
        { title: '部门员工', picture: 'xt/yg.png', src: 'rs-bmygcxtj', lmid: 7112 },
        { title: '组织架构', picture: 'xt/bm.png', src: 'rs-zzjg', lmid: 7105 },
        { title: '生日榜单', picture: 'gr/ygsr.png', src: 'rs-ygsr', lmid: 7104 },
        { title: '请假查询', picture: 'rs/qj.png', src: 'rs-qjcx', lmid: 1109 },
        { title: '加班查询', picture: 'rs/jb.png', src: 'rs-jbcx', lmid: 1106 },
        { title: '车辆使用', picture: 'rs/cl.png', src: 'rs-clsy', lmid: 7108 },
        { title: '印章使用', picture: 'gr/yz.png', src: 'rs-yzsy', lmid: 7110 },
        { title: '采购物品', picture: 'rs/cg.png', src: 'rs-cgwp', lmid: 7111 },
        { title: '日志查询', picture: 'cw/jcsj.png', src: 'rs-rzcx', lmid: 7113 },
      ],
    },
    {
      title: '信息',
      entries: [
        { title: '通知查询', picture: 'tz/tz.png', src: 'tz-tzcx', lmid: 2110 },
        { title: '公文查询', picture: 'tz/gw.png', src: 'tz-gwcx', lmid: 3104 },
      ],
    },
    {
      title: '文档',
      entries: [
        { title: '文档查询', picture: 'wd/wd.png', src: 'wd-wdcxtj', lmid: 7114 },
        { title: '清算日榜单', picture: 'wd/wd.png', src: 'wd-qsrbd', lmid: 7115 },
        { title: '开放日榜单', picture: 'wd/wd.png', src: 'wd-kfrbd', lmid: 7116 },
      ],
    },
    {
      title: '财务',
      entries: [
        { title: '成本查询', picture: 'cw/bx.png', src: 'cw-cbcx', lmid: 4111 },
        { title: '报销查询', picture: 'xt/xt1.png', src: 'cw-bxcx', lmid: 7109 },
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
        { title: '部门管理', picture: 'xt/bm.png', src: 'bmgl', query: { mc: '沐禾集团', id: '101' }, lmid: 8101 },
        { title: '部门设岗', picture: 'xt/gw.png', src: 'bmgw', lmid: 8102 },
        { title: '岗位职责', picture: 'xt/gw.png', src: 'bmgwzz', lmid: 8126 },
        { title: '企业员工', picture: 'xt/yg.png', src: 'qyyg', lmid: 8103 },
        { title: '员工管理', picture: 'xt/yg.png', src: 'qyyggl', lmid: 8125 },
        { title: '部门员工', picture: 'xt/yg.png', src: 'bmyg', lmid: 8104 },
        { title: '证书管理', picture: 'cw/jcsj.png', src: 'zsgl', lmid: 8109 },
        { title: '栏目权限', picture: 'tz/gwqx.png', src: 'lmqx', lmid: 8113 },
        { title: '主管部门', picture: 'xt/zgbm.png', src: 'zgbm-yg', lmid: 8105 },
        { title: '集团计划审批', picture: 'xt/yg.png', src: 'jtjh-spr', lmid: 8114 },
        { title: '公司计划权限', picture: 'tz/gwqx.png', src: 'gsjh-qx', lmid: 8115 },
        { title: '车辆管理', picture: 'rs/cl.png', src: 'clgl', lmid: 8116 },
        { title: '驾 驶 员', picture: 'gr/grxx.png', src: 'jsygl', lmid: 8117 },
        { title: '报销类别', picture: 'cw/bx.png', src: 'bxlb', lmid: 8118 },
        { title: '采购类别', picture: 'rs/cg.png', src: 'cglb', lmid: 8119 },
        { title: '印章类别', picture: 'gr/yz.png', src: 'yzlb', lmid: 8120 },
        { title: '报销审批人', picture: 'xt/yg.png', src: 'bx-spr', lmid: 8121 },
        { title: '客户类别', picture: 'xt/lg.png', src: 'khlb', lmid: 8122 },
        { title: '客户管理', picture: 'xt/lg.png', src: 'khgl', lmid: 8123 },
        { title: '栏目分配', picture: 'tz/gwqx.png', src: 'lmfp', lmid: 8124 },
        { title: '请假主管领导', picture: 'xt/yg.png', src: 'zgld', query: { lx: 'qj', lxmc: '请假' }, lmid: 8127 },
        { title: '未打卡主管', picture: 'xt/yg.png', src: 'zgld', query: { lx: 'bq', lxmc: '未打卡' }, lmid: 8128 },
        { title: '加班主管领导', picture: 'xt/yg.png', src: 'zgld', query: { lx: 'jb', lxmc: '加班' }, lmid: 8129 },
        { title: '报销主管领导', picture: 'xt/yg.png', src: 'zgld', query: { lx: 'bx', lxmc: '报销' }, lmid: 8130 },
        { title: '印章主管领导', picture: 'xt/yg.png', src: 'zgld', query: { lx: 'yz', lxmc: '印章' }, lmid: 8131 },
      ],
    },
  ],
}

/** A tab home's entries, whatever their section. */
export const entriesOf = (tab: Tab): Entry[] => sections[tab].flatMap((section) => section.entries)
