import type { leaders } from '../families/people/approvers.schema'
import type { Role } from './roles'

/** Login name, name, sex, post, and what the person does in the office beside an employee's everyday. */
type Employee = [dlm: string, xm: string, xb: '男' | '女', gwmc: string, ...roles: Role[]]

/** Everybody who works for the group, by unit. A `manager` manages the unit in which he stands here. */
export const employees: Record<string, Employee[]> = {
  '集团总部/总裁办': [
    ['simachangfeng', '司马长风', '男', '董事长', 'manager', 'leader'],
    ['ouyangwenjing', '欧阳文静', '女', '总裁', 'leader'],
    ['shenpeifen', '沈佩芬', '女', '副总裁', 'leader'],
    ['guoyan', '郭岩', '男', '副总裁', 'leader'],
    ['linxiao', '林晓', '女', '总裁秘书', 'clerk'],
  ],
  '集团总部/综合管理部': [
    ['zhoujianguo', '周建国', '男', '部门经理', 'manager', 'clerk'],
    ['wuxiulan', '吴秀兰', '女', '印章管理员', 'sealKeeper'],
    ['fenghaiyan', '冯海燕', '女', '采购专员', 'purchaser'],
    ['zhengdayong', '郑大勇', '男', '驾驶员', 'driver'],
    ['maxiaojun', '马小军', '男', '驾驶员', 'driver'],
  ],
  '集团总部/人力资源部': [
    ['zhaohuimin', '赵慧敏', '女', '部门经理', 'manager', 'hr'],
    ['sunlihua', '孙丽华', '女', '人事专员', 'hr'],
  ],
  '集团总部/财务部': [
    ['qianwei', '钱伟', '男', '部门经理', 'manager', 'financeManager'],
    ['hejing', '何静', '女', '出纳', 'cashier'],
    ['lvfang', '吕芳', '女', '会计', 'accountant'],
  ],
  '集团总部/信息技术部': [
    ['zhugeming', '诸葛明', '男', '部门经理', 'manager'],
    ['xuwenbin', '许文彬', '男', '系统管理员', 'administrator'],
    ['hanxuemei', '韩雪梅', '女', '软件工程师'],
  ],
  '沐禾投资管理有限公司/综合管理部': [
    ['gumingyuan', '顾明远', '男', '总经理', 'manager', 'leader'],
    ['tangli', '唐丽', '女', '行政专员', 'clerk'],
  ],
  '沐禾投资管理有限公司/投资部': [
    ['lizhiqiang', '李志强', '男', '部门经理', 'manager'],
    ['fangzhiming', '方志明', '男', '部门经理', 'manager'],
    ['wangfang', '王芳', '女', '投资经理'],
    ['zhangwei', '张伟', '男', '投资经理'],
    ['liuyang', '刘洋', '女', '分析师'],
    ['yuchijiawen', '尉迟嘉文', '男', '分析师'],
  ],
  '沐禾投资管理有限公司/产品部': [
    ['yangfan', '杨帆', '男', '部门经理', 'manager', 'productApprover'],
    ['zhulin', '朱琳', '女', '产品经理', 'productManager'],
    ['huangxiaolei', '黄晓磊', '男', '产品经理', 'productManager'],
  ],
  '沐禾投资管理有限公司/风控合规部': [
    ['qinling', '秦岭', '男', '部门经理', 'manager', 'productApprover'],
    ['xieting', '谢婷', '女', '合规专员'],
  ],
  '沐禾实业发展有限公司/综合管理部': [
    ['luozhiguo', '罗志国', '男', '总经理', 'manager', 'leader'],
    ['liangyuwei', '梁雨薇', '女', '行政专员', 'clerk'],
  ],
  '沐禾实业发展有限公司/财务部': [['xuerui', '薛蕊', '女', '部门经理', 'manager', 'accountant']],
  '沐禾实业发展有限公司/杭州分公司/综合管理部': [
    ['songjianping', '宋建平', '男', '分公司经理', 'manager'],
    ['dengxiaomei', '邓晓梅', '女', '行政专员'],
  ],
  '沐禾实业发展有限公司/杭州分公司/销售部': [
    ['caoyang', '曹阳', '男', '部门经理', 'manager'],
    ['pengwenbo', '彭文博', '男', '销售代表'],
    ['yuanye', '袁野', '男', '销售代表'],
  ],
  '沐禾实业发展有限公司/宁波分公司/综合管理部': [
    ['shangguanyunfei', '上官云飞', '男', '分公司经理', 'manager'],
    ['chenglu', '程璐', '女', '行政专员'],
  ],
  '沐禾实业发展有限公司/宁波分公司/销售部': [
    ['dingzhiyuan', '丁志远', '男', '部门经理', 'manager'],
    ['xiayuqing', '夏雨晴', '女', '销售代表'],
  ],
  '沐禾生态农业科技有限公司/综合管理部': [['jiangtao', '蒋涛', '男', '总经理', 'manager', 'leader']],
  '沐禾生态农业科技有限公司/生产技术部': [
    ['panshiyu', '潘诗雨', '女', '部门经理', 'manager'],
    ['renhao', '任浩', '男', '农艺师'],
    ['gulinaer', '古丽娜尔·艾合买提', '女', '农艺师'],
  ],
}

/** Posts held in a second unit. */
export const secondPosts: [dlm: string, unit: string, gwmc: string][] = [
  ['lvfang', '沐禾实业发展有限公司/财务部', '会计'],
  ['huangxiaolei', '沐禾投资管理有限公司/投资部', '产品顾问'],
]

/** Who manages the group, its companies and its branch companies. */
export const companyManagers: Record<string, string> = {
  沐禾集团: 'ouyangwenjing',
  集团总部: 'ouyangwenjing',
  沐禾投资管理有限公司: 'gumingyuan',
  沐禾实业发展有限公司: 'luozhiguo',
  '沐禾实业发展有限公司/杭州分公司': 'songjianping',
  '沐禾实业发展有限公司/宁波分公司': 'shangguanyunfei',
  沐禾生态农业科技有限公司: 'jiangtao',
}

/** The units that leaders supervise, by login name. */
export const supervisors: Record<string, string[]> = {
  guoyan: ['集团总部/综合管理部', '集团总部/人力资源部', '集团总部/信息技术部'],
  shenpeifen: ['集团总部/财务部', '沐禾实业发展有限公司/财务部'],
  gumingyuan: ['沐禾投资管理有限公司/投资部', '沐禾投资管理有限公司/产品部', '沐禾投资管理有限公司/风控合规部'],
  luozhiguo: ['沐禾实业发展有限公司'],
}

/** The leaders in charge for each kind of request, in the order in which they were set. */
export const leadersInCharge: [lx: typeof leaders.$inferSelect.lx, ...dlms: string[]][] = [
  ['qj', 'ouyangwenjing', 'fangzhiming', 'guoyan', 'gumingyuan', 'luozhiguo', 'jiangtao'],
  ['bq', 'guoyan', 'gumingyuan', 'luozhiguo', 'jiangtao'],
  ['jb', 'ouyangwenjing', 'guoyan', 'gumingyuan', 'luozhiguo', 'jiangtao'],
  ['bx', 'shenpeifen', 'ouyangwenjing', 'gumingyuan', 'luozhiguo'],
  ['yz', 'guoyan', 'ouyangwenjing', 'gumingyuan'],
  ['cwbx', 'shenpeifen', 'ouyangwenjing'],
  ['jtjh', 'simachangfeng', 'ouyangwenjing'],
]

/** Who has left, and when. */
export const departures: Record<string, string> = { fangzhiming: '2025-06-30' }

/** In how many days somebody has a birthday. All others have theirs in a month or later. */
export const birthdays: Record<string, number> = { hanxuemei: 0, tangli: 1, caoyang: 5 }

/** Who is not 汉族. */
export const ethnicGroups: Record<string, string> = { gulinaer: '维吾尔族' }

export const certificateHolders: Record<string, string[]> = {
  基金从业资格证: ['wangfang', 'lizhiqiang', 'gumingyuan', 'zhulin', 'yangfan'],
  证券从业资格证: ['wangfang', 'liuyang', 'yuchijiawen'],
  中级会计师: ['qianwei', 'lvfang', 'xuerui'],
  信息系统项目管理师: ['zhugeming'],
}

/** Customers by category: login name, name. */
export const customers: Record<string, [dlm: string, xm: string][]> = {
  机构客户: [
    ['yuanhang', '杭州远航贸易有限公司'],
    ['chengxin', '宁波诚信建设集团有限公司'],
  ],
  个人客户: [
    ['chenjianhua', '陈建华'],
    ['dongmeiling', '董美玲'],
  ],
}
