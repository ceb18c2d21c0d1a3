/*
 * Tests the product queries on four products that are shelved once and not changed afterwards.
 * `found` reduces an answer to the first character of each name, in the order received, so "丙乙甲"
 * means all three that can be found, the newest first. One test tries single conditions and pairs,
 * one tries every condition on the narrower queries, and the last reads a whole record.
 */
import { expect, test } from 'vitest'
import { openOffice } from '../../tests/office'
import { shelve } from '../../tests/product-shelf'
import { conditionsOf, type ProductQueryConditions, type Query } from '../../wire/products/query'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const reader = signIn(sample.productManager.dlm)

// The values are chosen to mislead a plain text match: "1.50" must equal 1.5, "1,000万元起" must
// count as 1000, and the line break in `tzxx_tzfw` contains a 30 that a search must not find.
shelve(office, {
  jbxx_cpmc: '甲CTA',
  jbxx_yzfs: '开放式',
  jbxx_cxqx: '9',
  jbxx_kfr: '5',
  fyxx_glfl: '1.50',
  fyxx_zjsgjexz: '1,000万元起',
  tzxx_tzfw: '股票#123000#债券',
  cpht_fxsj: '2025-01-31',
  zhqr_zjhzry: 'pay / 4810',
  investors: [
    { tzzmc: '陈建华', tzje: '100' },
    { tzzmc: '董美玲', tzje: '900' },
  ],
})
// The counterpart: 10 sorts before 9 as text, 11.5 contains 1.5, 15 contains 5, and "无" is no
// number.
shelve(office, {
  jbxx_cpmc: '乙100%',
  jbxx_yzfs: '封闭式',
  jbxx_cxqx: '10',
  jbxx_kfr: '15',
  fyxx_glfl: '11.5',
  fyxx_zjsgjexz: '无',
  tzxx_tzfw: '股票不超过30%',
  cpht_fxsj: '2025-02-01',
  investors: [{ tzzmc: '陈建华', tzje: '900' }],
})
// Its contract has not passed, so conditions on investors must miss it although its investor would
// meet them.
shelve(office, { jbxx_cpmc: '丙', stagesPassed: 1, investors: [{ tzzmc: '陈建华', tzje: '900' }] })
// Has passed no stage and must not turn up in any answer.
shelve(office, { jbxx_cpmc: '丁', stagesPassed: 0 })

const find = (query: Query, conditions: ProductQueryConditions) =>
  reader.call('wd/zhglx', `sptgwdcx${query}`, { yhm: reader.yhm, ...conditions })
const found = async (query: Query, conditions: ProductQueryConditions) =>
  (await find(query, conditions)).map(({ jbxx_cpmc }) => jbxx_cpmc[0]).join('')

// Each row pairs conditions with the initials expected. For the name 陈 with at least 500, 甲 drops
// out: its 陈建华 has 100, and the 900 belongs to another investor.
test.for<[ProductQueryConditions, string]>([
  [{ cxjbxx_cpmc: ' ', cxjbxx_cxqx1: '' }, '丙乙甲'],
  // Texts match in part, and no sign means more than itself.
  [{ cxjbxx_cpmc: ' cta ' }, '甲'],
  [{ cxjbxx_cpmc: '%' }, '乙'],
  [{ cxjbxx_cpmc: `' or 1=1 --` }, ''],
  [{ cxtzxx_tzfw: '股票' }, '乙甲'],
  [{ cxtzxx_tzfw: '30' }, '乙'],
  // Choices and numbers match whole.
  [{ cxjbxx_yzfs: '封闭式' }, '乙'],
  [{ cxjbxx_kfr: '5' }, '甲'],
  [{ cxfyxx_glfl: '1.5' }, '甲'],
  [{ cxfyxx_glfl: '0' }, ''],
  // Bounds are numbers or days and are included, and what is empty or no number lies within none.
  [{ cxjbxx_cxqx1: '10' }, '乙'],
  [{ cxjbxx_cxqx2: '9' }, '甲'],
  [{ cxjbxx_cxqx1: '0', cxjbxx_cxqx2: '10' }, '乙甲'],
  [{ cxjbxx_cxqx1: '10', cxjbxx_cxqx2: '9' }, ''],
  [{ cxjbxx_cxqx1: '很久' }, ''],
  [{ cxfyxx_zjsgjexz1: '999' }, '甲'],
  [{ cxfyxx_zjsgjexz2: '999' }, ''],
  [{ cxcpht_fxsj1: '2025-02-01' }, '乙'],
  [{ cxcpht_fxsj2: '2025-01-31' }, '甲'],
  // One investor, of a reviewed contract, must meet all that is asked of investors.
  [{ cxtzzmc: '陈' }, '乙甲'],
  [{ cxtzje1: '100' }, '乙甲'],
  [{ cxtzzmc: '陈', cxtzje1: '500' }, '乙'],
  [{ cxtzzmc: '陈', cxjbxx_kfr: '5' }, '甲'],
])('%o finds %s', async ([conditions, names]) => {
  expect(await found('zhxx', conditions)).toBe(names)
})

test('each query heeds every condition of its group, and none of the others', async () => {
  // The first three groups add up to the fourth: 18 + 15 + 8 = 41. A new condition changes these
  // numbers.
  expect(Object.values(conditionsOf).map(({ length }) => length)).toEqual([18, 15, 8, 41])
  for (const query of ['jbxx', 'fyxx', 'dsfxx'] as const) {
    for (const { name, field, bound } of conditionsOf.zhxx) {
      // A value no product can meet: nothing lies at or below -1 or 1900-01-01, and 9999 is above
      // the numbers and, compared as text, after the days.
      const impossible = bound === 'upper' ? (field.control === 'day' ? '1900-01-01' : '-1') : '9999'
      const isOwn = conditionsOf[query].some((own) => own.name === name)
      // A condition the query heeds empties the answer; a foreign one is ignored and leaves all
      // three.
      expect(await found(query, { [name]: impossible }), `${query} ${name}`).toBe(isOwn ? '' : '丙乙甲')
    }
  }
})

test('who may ask reads the whole record and its investors', async () => {
  // The group limits the conditions, not the fields that come back.
  const [{ cpid, zhqr_zjhzry }] = await find('jbxx', { cxjbxx_cpmc: '甲' })
  expect(zhqr_zjhzry).toBe('pay / 4810')
  expect(await reader.call('wd/zhglx', 'tzzxxcxall', { pc: cpid })).toHaveLength(2)
})
