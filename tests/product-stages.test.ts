/*
 * Takes products through the elements, contract and account stages, where a writer submits, a
 * first reviewer passes on and a final reviewer decides. The first test does this on three phones,
 * and its helpers must run in the order `submit`, `passOn`, `pass`, because each stage's form
 * builds on what the stage before has settled. The other two tests start from
 * `writerWithProducts`, which reaches the first stage by direct calls. They then hold back or lose
 * answers on the writer's phone, to show that late data neither overwrites typed text nor lands on
 * another product's card.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { reviewedProducts } from '../server/families/products/products'
import { lineBreak } from '../wire/operation'
import { eachOf, investorKeys } from '../wire/products/fields'
import { loseAnswer, trouble } from './bad-line'
import { valueOf } from './forms'
import { answer, back, openEntry, pick, press, row, said, shown, swipe, tab, type } from './hands'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { png } from './pictures'
import { fill } from './staffing'
import { formOf, passStage, sendStage } from './stages'

const card = (page: Page) => page.locator('.popup-card:visible')
/**
 * Filtering for visible rows keeps a row of the same name on a hidden tab from matching too, which
 * Playwright would reject as ambiguous.
 */
const select = (page: Page, name: string) => row(page, name).filter({ visible: true }).getByText(name).tap()
const look = (page: Page, name: string) => row(page, name).filter({ visible: true }).getByLabel('查看详情').tap()

async function close(page: Page) {
  await answer(page, '关闭')
  await card(page).waitFor({ state: 'hidden' })
}

async function confirmed(page: Page, button: string, result: string) {
  await press(page, button)
  await answer(page, '确定')
  await said(page, result)
}

/**
 * The advice goes into the prompt that the button opens, and it is what the next person reads as
 * 退回原因.
 */
async function sendBack(page: Page, button: string, advice: string) {
  await press(page, button)
  await page.getByPlaceholder('请输入.....').fill(advice)
  await answer(page, '确认')
  await said(page, '审批退回成功')
}

async function change(page: Page, list: string, name: string) {
  await tab(page, list).tap()
  await select(page, name)
  await press(page, '转入修改')
  // Typing may start only once the form names the product it is changing; earlier input could go
  // into the form as it stood before.
  await shown(page).getByText(`正在修改：${name}`).waitFor()
}

test('a product goes through its three stages, with a return from the final review', { timeout: 300_000 }, async () => {
  const { office, address } = await openOffice()
  const [writer, first, final] = await Promise.all(['zhulin', 'yangfan', 'qinling'].map((dlm) => phoneOf(address, dlm)))
  const name = '稳健一号'

  // Going back at the end returns the writer to where `openEntry` can start the next stage.
  async function submit(button = '提交审批') {
    await pick(writer, '审批人', '杨帆')
    await confirmed(writer, button, '已提交')
    await back(writer)
  }
  // Ends with the product's card open on the final reviewer's phone, so that the caller can
  // inspect it. The caller has to close it, as `pass` does first.
  async function passOn(stage: string) {
    await openEntry(first, '审批', `${stage}审批`, '1')
    await select(first, name)
    await press(first, '通过')
    await first.getByRole('radio', { name: '秦岭' }).tap()
    // The first reviewer may not choose himself for the final review.
    expect(await first.getByRole('radio', { name: '杨帆' }).count()).toBe(0)
    await answer(first, '确认')
    await said(first, '审批成功')
    await back(first)
    await openEntry(final, '审批', `${stage}终审`, '1')
    await look(final, name)
  }
  async function pass() {
    await close(final)
    await confirmed(final, '通过', '审批成功')
    await back(final)
  }

  await openEntry(writer, '应用', '产品要素')
  await tab(writer, '添加产品').tap()
  await press(writer, '保存草稿')
  await writer.getByText('请填写产品名称').waitFor()
  // 400 times three characters, a line break and two more make 1203. The draft has to return all
  // of them, spaces and break included, after the form was left and opened again.
  const scope = `${'股票 '.repeat(400)}\n债券`
  await fill(writer, { '产品名称*': name, 管理费率: '3', 投资范围: scope })
  await press(writer, '保存草稿')
  await said(writer, '已保存')
  await back(writer)
  await openEntry(writer, '应用', '产品要素')
  await tab(writer, '添加产品').tap()
  await valueOf(writer, '投资范围').toBe(scope)
  await submit()

  await passOn('产品')
  await card(final).getByText('管理费率：3%').waitFor()
  await card(final).getByText('终审：秦岭【待审批】').waitFor()
  await close(final)
  await sendBack(final, '退回', '费率过高')
  await back(final)
  // A return from the final review goes to the first reviewer, not straight to the writer. He
  // finds it under 终审退回 and sends it on with a reason of his own.
  await openEntry(first, '审批', '产品审批', '1')
  await tab(first, '终审退回').tap()
  await row(first, name).getByText('退回原因：费率过高').tap()
  await sendBack(first, '退回申请人', '请降到 1.5')
  await back(first)

  await openEntry(writer, '应用', '产品要素', '1')
  await tab(writer, '产品退回').tap()
  // The writer sees the first reviewer's reason, not the 费率过高 of the final one.
  await row(writer, '退回原因：请降到 1.5').waitFor()
  await change(writer, '产品退回', name)
  await fill(writer, { 管理费率: '1.5' })
  await submit('重新提交')
  // A corrected product goes through both reviews again, not just the one that returned it.
  await passOn('产品')
  await pass()

  await openEntry(writer, '应用', '合同要素')
  await tab(writer, '添加合同').tap()
  await valueOf(writer, '产品名称').toBe(name)
  await fill(writer, { 总资金量: '5000', 服务电话: '俞敏 0571' })
  // The date picked here is expected as 2100-03-09 in the account form and in the stored record.
  await pick(writer, '清算时间', '2100年', '03月', '09日')
  await shown(writer).getByLabel('合同附件').tap()
  await writer.getByLabel('添加图片').setInputFiles({ name: '合同.png', mimeType: 'image/png', buffer: png })
  await writer.getByText('成功上传：1').waitFor()
  await back(writer)
  await shown(writer).getByLabel('投资者信息').tap()
  await press(writer, '+添加')
  await fill(writer, { 投资者名称: '陈建华' })
  await press(writer, '确定添加')
  // A name without an amount is refused, and the dialog stays open so that the amount can be
  // added.
  await writer.getByText('请填写金额').waitFor()
  await type(writer, '投资金额', '300')
  await press(writer, '确定添加')
  await row(writer, '陈建华').waitFor()
  await back(writer)
  await valueOf(writer, '投资者信息').toBe('1项')
  await submit()
  await passOn('合同')
  await card(final).getByText('投资金额：300万元').waitFor()
  await card(final).getByText('点击查看').tap()
  await final.locator('img[src*="/wdhtfj/1/"]').first().waitFor()
  // This leaves the picture and keeps the card below it open, which `pass` then closes.
  await back(final)
  await pass()

  await openEntry(writer, '应用', '账户信息')
  await tab(writer, '添加账户').tap()
  await valueOf(writer, '清算时间').toBe('2100-03-09')
  await fill(writer, { 资金划转账号密码: 'pay / 4711' })
  expect(await shown(writer).getByLabel('资金划转账号密码').getAttribute('type')).toBe('password')
  await submit()
  await passOn('账户')
  await card(final).getByText('••••••').tap()
  await card(final).getByText('pay / 4711').waitFor()
  // Scrolling down before closing gives the check after reopening something to prove: the card
  // must start at the top again, with the password masked once more.
  await card(final).getByText('申请人：朱琳').scrollIntoViewIfNeeded()
  await close(final)
  await look(final, name)
  await card(final).getByText('••••••').waitFor()
  expect(await final.locator('.popup-card__body').evaluate((body) => body.scrollTop)).toBe(0)
  await pass()

  // An array here must match in length too, so exactly one product has passed. The break typed as
  // `\n` is stored as `lineBreak`, and the password comes back readable.
  expect(reviewedProducts(office)).toMatchObject([
    {
      jbxx_cpmc: name,
      fyxx_glfl: '1.5',
      tzxx_tzfw: scope.replace('\n', lineBreak),
      cpht_qssj: '2100-03-09',
      cpht_tgqslxrfwdh: '俞敏 0571',
      zhqr_zjhzry: 'pay / 4711',
    },
  ])
})

/** A writer on a bad line, whose products 甲号 and 乙号 have passed their first stage. */
async function writerWithProducts() {
  const { address, signIn } = await openOffice()
  const [writer, first, final] = ['zhulin', 'yangfan', 'qinling'].map(signIn)
  const cpids: string[] = []
  // The products are made one after the other, so `cpids[0]` belongs to 甲号 and `cpids[1]` to 乙号.
  for (const jbxx_cpmc of ['甲号', '乙号']) {
    await sendStage(writer, first, 'elements', '', { jbxx_cpmc })
    cpids.push(await passStage(first, final, 'elements'))
  }
  /** His sign-in on the phone ends the other. */
  async function phone() {
    const { page, signIn } = await openPhone(address, { provoked: /Failed to load resource/ })
    await signIn('zhulin')
    return page
  }
  return { writer, first, final, cpids, phone }
}

test('the long form keeps what was typed: against a late draft, a name that exists and a lost answer', async () => {
  const { writer, first, phone } = await writerWithProducts()
  // The draft is saved before `phone()` is called, while the writer's direct sign-in still works.
  await writer.call('wd/cpglx', 'cpxxbc', formOf(writer, first, { jbxx_cpmc: '草稿' }))
  const page = await phone()
  const held: Route[] = []
  // The matching request is kept unanswered while the form is filled in, so that the saved draft
  // arrives after the typing.
  const release = await trouble(page, /czbz=yhmbccx/, (route) => held.push(route))
  await openEntry(page, '应用', '产品要素', '2')
  await change(page, '产品通过', '甲号')
  await fill(page, { '产品名称*': '乙号', 投资经理: '王芳' })
  release()
  // The wait for the response is set up before the request continues, or a quick answer could be
  // missed.
  await Promise.all([page.waitForResponse((reply) => reply.request() === held[0].request()), held[0].continue()])

  await confirmed(page, '重新提交', '产品名称已存在')
  // Neither the late draft nor the refused name may have cleared what was typed.
  await valueOf(page, '投资经理').toBe('王芳')
  await fill(page, { '产品名称*': '丙号' })
  const mend = await trouble(page, /czbz=cpxxxg/, loseAnswer)
  await press(page, '重新提交')
  await answer(page, '确定')
  await page.getByText('远程服务器连接失败！').waitFor()
  mend()
  // Sending again after the lost answer has to end in 已提交, not in a complaint that 丙号 exists.
  await confirmed(page, '重新提交', '已提交')
  // With the change sent, the form returns to the draft, which the change must not have used up.
  await valueOf(page, '产品名称*').toBe('草稿')

  // Deleting the change brings back what had passed.
  await tab(page, '审批中').tap()
  await select(page, '丙号')
  await confirmed(page, '撤回', '撤回成功')
  await tab(page, '产品退回').tap()
  await row(page, '已撤回').getByText('丙号').tap()
  await confirmed(page, '删除', '删除成功')
  await shown(page)
    .getByRole('tab', { name: /^产品通过\s*2$/ })
    .waitFor()
})

test('investors stay with their product, however late they come', async () => {
  const { writer, first, cpids, phone } = await writerWithProducts()
  for (const [index, tzzmc] of ['陈建华', '董美玲'].entries()) {
    // The index ties each investor to his product: 陈建华 has account 62220 on 甲号, 董美玲 has 62221 on
    // 乙号. `eachOf` fills the remaining keys with empty strings.
    const investor = { ...eachOf(investorKeys, () => ''), tzzmc, tzje: '1', tzzzhao: `6222${index}` }
    await writer.call('wd/htglx', 'tzzxxadd', { ...investor, id: '', pc: cpids[index], dlyhm: writer.key })
    await sendStage(writer, first, 'contract', cpids[index])
  }
  const page = await phone()
  await openEntry(page, '应用', '合同要素')
  const held: Route[] = []
  const release = await trouble(page, /czbz=tzzxxcxall/, (route) => held.push(route))
  await look(page, '甲号')
  // The card may be closed only once its investor query is really on hold; otherwise nothing would
  // arrive late.
  await expect.poll(() => held.length).toBe(1)
  release()
  await close(page)
  await look(page, '乙号')
  await card(page).getByText('投资者账号：62221').waitFor()
  // The answer for 甲号 arrives while the card of 乙号 is open, and must not put its investor there.
  await Promise.all([page.waitForResponse((reply) => reply.request() === held[0].request()), held[0].continue()])
  expect(await card(page).innerText()).not.toContain('陈建华')
  await close(page)

  // A change is of its own product, whichever the picker offers.
  await confirmed(page, '撤回', '撤回成功')
  await change(page, '合同退回', '乙号')
  await valueOf(page, '投资者信息').toBe('1项')
  await shown(page).getByLabel('投资者信息').tap()
  await swipe(page, '董美玲', '删除')
  await answer(page, '确定')
  await shown(page).getByText('暂无数据').waitFor()
  await back(page)
  await valueOf(page, '投资者信息').toBe('0项')
  await press(page, '放弃修改')
  // The contract of 甲号 is still under review and that of 乙号 was withdrawn, so neither is offered
  // for a new one.
  await shown(page).getByText('没有可选的产品，产品要素终审通过后才能填写').waitFor()
})
