import type { Refusals } from '../families/outcome'
import { lastAdministrator } from './last-administrator'

/** Why the server refuses a change to an employee's account. */
export const staffRefusals: Refusals = {
  cm: '登录名已存在',
  bd: '部门或岗位已有变动，请返回后重新打开',
  fw: '超出您管理的部门范围，请联系人事或管理员',
  bm: '不能任免本人所在部门及其上级的经理，请联系其他管理员',
  gly: lastAdministrator,
}
