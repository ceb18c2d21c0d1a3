/*
 * Runs a table of person and firm names through `initials` and compares the resulting signs
 * exactly.
 */
import { expect, test } from 'vitest'
import { initials } from './initials'

// 宁波银行 keeps its place name: only two characters follow it, and `place` matches only before four.
test.each([
  ['王芳', '王芳'],
  ['黄晓磊', '晓磊'],
  ['上官云飞', '云飞'],
  ['古丽娜尔·艾合买提', '古丽'],
  ['沐禾集团', '沐禾'],
  ['杭州远山投资有限公司', '远山'],
  ['浙江省嘉兴市南湖合伙企业（有限合伙）', '南湖'],
  ['宁波银行', '宁波'],
  ['john Smith', 'JS'],
  ['Anna', 'An'],
])('%s is %s', (name, signs) => expect(initials(name)).toBe(signs))
