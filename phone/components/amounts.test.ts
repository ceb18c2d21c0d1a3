/*
 * Checks where splitAtAmounts cuts a text and where it must not.
 */
import { expect, test } from 'vitest'
import { splitAtAmounts } from './amounts'

// Texts and amounts alternate, so an amount at the end leaves an empty last part.
test.each([
  ['交通-64', ['交通', '64', '']],
  ['打印纸A4-35.1-办公费', ['打印纸A4', '35.1', '-办公费']],
  ['王芳：事假-1.5天0小时', ['王芳：事假', '1.5', '天0小时']],
  ['年会2026-800', ['年会2026', '800', '']],
])('%s has an amount', (text, parts) => expect(splitAtAmounts(text)).toEqual(parts))

// Dates stay whole, and a dash behind "：" or another dash joins no amount.
test.each([
  '2026-03-杭州分公司',
  '2026-9-杭州分公司',
  '已选：2026-9-杭州分公司',
  '月计划-2026-03',
  '王芳-2026-03-09',
  '王芳-2026年03月',
  '收益：-3.5',
  '盈亏--64',
])('%s stays whole', (text) => expect(splitAtAmounts(text)).toEqual([text]))
