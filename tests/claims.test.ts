/*
 * Plays expense claims through the phones of applicants, approvers, payer and cashier, from the
 * first item to the final signature, and checks that lost answers and stale rows neither double
 * nor wrongly approve anything. The tests share one office, and some people appear in several of
 * them. The counts given to openEntry therefore rely on earlier tests leaving nothing undecided
 * with the same approver. Where the steps before the interesting one don't matter, claims are
 * filed by direct calls instead of through the pages.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { loseAnswer, trouble } from './bad-line'
import { valueOf } from './forms'
import { addItem, answer, back, openEntry, pick, press, row, said, shown, swipe, tab } from './hands'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { png } from './pictures'

const { address, signIn } = await openOffice()

/**
 * Uploads one picture into a field that holds none yet. It goes back only after the count of
 * uploads reads 1, so the form doesn't return before the picture has arrived.
 */
async function photograph(page: Page, label: string) {
  await shown(page).getByLabel(label).tap()
  await page.getByLabel('添加图片').setInputFiles({ name: '票据.png', mimeType: 'image/png', buffer: png })
  await page.getByText('成功上传：1').waitFor()
  await back(page)
}

/**
 * The label is matched by its beginning only, and the way back closes the picker after the tick.
 */
async function chooseApprover(page: Page, xm: string) {
  await shown(page)
    .getByLabel(/^审批人/)
    .tap()
  await page.getByRole('checkbox', { name: xm }).tap()
  await back(page)
}

/**
 * Serves both stages that can return a claim: their buttons differ, but the dialogue and the
 * message of success are the same. The claim's row must have been tapped before.
 */
async function sendBack(page: Page, button: string, advice: string) {
  await press(page, button)
  await page.getByPlaceholder('请输入.....').fill(advice)
  await answer(page, '确认')
  await said(page, '审批退回成功')
}

test('a claim is returned twice, corrected, approved, paid and signed for', { timeout: 300_000 }, async () => {
  // Promise.all keeps the order of the list, so each name gets the phone of the login at the same
  // place, whichever opens first.
  const [applicant, first, final, payer, cashier] = await Promise.all(
    ['wangfang', 'gumingyuan', 'shenpeifen', 'qianwei', 'hejing'].map((dlm) => phoneOf(address, dlm)),
  )
  await openEntry(applicant, '个人', '报销申请')
  await tab(applicant, '申请').tap()
  await applicant.getByLabel('报销说明').fill('出差')
  await valueOf(applicant, '报销事项').toBe('0项')
  // Submitted without items on purpose, to see the refusal; the same draft is then completed.
  await press(applicant, '提交审批')
  await applicant.getByText('请填写报销事项').waitFor()
  await applicant.getByLabel('报销事项').tap()
  await addItem(applicant, '出租车', '金额', '1.2.3')
  await applicant.getByText('金额不是有效的数字').waitFor()
  await addItem(applicant, '出租车', '金额', '35.1')
  await row(applicant, '出租车-35.1').waitFor()
  // The total must read 35.1 + 900.2 = 935.3, and the form takes the same sum over as its amount.
  await addItem(applicant, '酒店', '金额', '900.2')
  await applicant.getByText('总计：935.3').waitFor()
  await back(applicant)
  await valueOf(applicant, '报销金额').toBe('935.3')
  await photograph(applicant, '发票照片')
  await pick(applicant, '审批类型', '二级审批')
  await chooseApprover(applicant, '顾明远')
  await press(applicant, '提交审批')
  await said(applicant, '已提交审核')
  await back(applicant)

  // Takes the claim through the first approval and leaves it selected but undecided on the final
  // approver's phone, so the caller can return or pass it. Both phones must be back on their home
  // pages when it is called. The title ends in the total, which is why it differs between the two
  // rounds.
  const passOn = async (title: string) => {
    await openEntry(first, '审批', '报销审批', '1')
    await row(first, title).getByText(title).tap()
    await press(first, '通过')
    await first.getByRole('radio', { name: '沈佩芬' }).tap()
    await answer(first, '确认')
    await said(first, '审批成功')
    await openEntry(final, '审批', '报销终审', '1')
    await row(final, title).getByText('王芳->顾明远->沈佩芬').tap()
  }
  await passOn('出差-935.3')
  await sendBack(final, '退回', '住宿超标')
  await back(final)
  // The first approver's phone has stayed on the approval page since passOn, so turning the tab is
  // enough.
  await tab(first, '终审退回').tap()
  await first.getByText('退回原因：住宿超标').tap()
  await sendBack(first, '退回申请人', '请按标准报销')
  await back(first)

  await openEntry(applicant, '个人', '报销申请', '1')
  await tab(applicant, '审核退回').tap()
  await applicant.getByText('退回原因：请按标准报销').tap()
  await press(applicant, '修改')
  await applicant.getByLabel('报销事项').tap()
  // The hotel is deleted and entered again at 400, which makes 35.1 + 400 = 435.1.
  await swipe(applicant, '酒店', '删除')
  await answer(applicant, '确定')
  await said(applicant, '删除成功')
  await addItem(applicant, '酒店', '金额', '400')
  await applicant.getByText('总计：435.1').waitFor()
  await back(applicant)
  await valueOf(applicant, '报销金额').toBe('435.1')
  await press(applicant, '重新提交')
  await said(applicant, '已提交审核')

  await passOn('出差-435.1')
  await press(final, '通过')
  await said(final, '审批成功')

  await openEntry(payer, '审批', '报销付款审批', '1')
  await payer.getByText('王芳->顾明远->沈佩芬->待付款审批').tap()
  await press(payer, '通过')
  await payer.getByRole('radio', { name: '何静' }).tap()
  await answer(payer, '确认')
  await said(payer, '审批成功')
  await back(payer)
  await openEntry(payer, '查询', '报销查询')
  await row(payer, '付款审批->待付款').getByRole('button', { name: '发票 1' }).waitFor()

  await openEntry(cashier, '应用', '报销出纳管理', '1')
  await cashier.getByText('出差-435.1').tap()
  await press(cashier, '修改')
  await pick(cashier, '出租车 - 35.1', '交通费')
  await valueOf(cashier, '出租车 - 35.1').toBe('交通费')
  // One of the two items still lacks its category, so the confirmation is refused; the next
  // attempt fails for want of a voucher, and the third succeeds.
  await press(cashier, '确定')
  await cashier.getByText('请设置报销类别').waitFor()
  await pick(cashier, '酒店 - 400', '住宿费')
  await valueOf(cashier, '酒店 - 400').toBe('住宿费')
  await press(cashier, '确定')
  await cashier.getByText('请上传付款凭证').waitFor()
  await photograph(cashier, '付款凭证')
  await press(cashier, '确定')
  await said(cashier, '提交成功')
  await tab(cashier, '已确认').tap()
  await row(cashier, '银行转账').getByRole('button', { name: '凭证 1' }).waitFor()

  // The applicant's phone is still on the claims page where the corrected claim was sent.
  await tab(applicant, '待回签').tap()
  await row(applicant, '已付款->王芳').getByRole('button', { name: '事项' }).tap()
  await row(applicant, '酒店-400-住宿费').waitFor()
  await back(applicant)
  await press(applicant, '回签')
  await answer(applicant, '确定')
  await said(applicant, '回签成功')
  await tab(payer, '已回签').tap()
  await row(payer, '付款审批->已付款->已回签').waitFor()
})

test('lost answers pay no ride twice, and two equal rides are still two', async () => {
  const { page, signIn: enter } = await openPhone(address, { provoked: /ERR_FAILED/ })
  const losing = new Set(['bxsxadd', 'bxsqtj'])
  // delete returns true only while the name is still in the set, so the first request of each
  // operation is carried out without an answer, and its repetition goes through normally.
  await page.route('**/bxglx.ashx', (route) =>
    losing.delete(route.request().postDataJSON().czbz) ? loseAnswer(route) : route.continue(),
  )
  await enter('zhangwei')
  await openEntry(page, '个人', '报销申请')
  await tab(page, '申请').tap()
  await page.getByLabel('报销说明').fill('拜访客户')
  await page.getByLabel('报销事项').tap()
  await addItem(page, '出租车', '金额', '35')
  await page.getByText('远程服务器连接失败！').waitFor()
  // The office has already stored the ride. Pressing again must leave the total at 35, whereas a
  // ride entered anew at the same price is questioned first and then brings it to 70.
  await press(page, '确定添加')
  await page.getByText('总计：35').waitFor()
  await addItem(page, '出租车', '金额', '35')
  await page.getByText('已有“出租车-35”，确定这是另一笔费用？').waitFor()
  await answer(page, '确定')
  await page.getByText('总计：70').waitFor()
  await back(page)

  await chooseApprover(page, '罗志国')
  await valueOf(page, '报销事项').toBe('2项')
  await press(page, '提交审批')
  // An empty set shows that the submission has been caught; the office may still be working on it.
  await expect.poll(() => losing.size).toBe(0)
  const one = shown(page).getByRole('tab', { name: /^待审核\s*1$/ })
  // Announces the network at each poll until the list shows the claim that was filed unheard.
  // Submitting again must then report success without filing another.
  await expect.poll(() => page.evaluate(() => dispatchEvent(new Event('online'))).then(() => one.count())).toBe(1)
  await press(page, '提交审批')
  await said(page, '已提交审核')
  await one.waitFor()
  const approver = signIn('luozhiguo')
  // toMatchObject also compares the lengths of arrays, so a second claim would fail here, as would
  // a total of 35 or 105.
  expect(await approver.call('cw/bxglx', 'spr1wspcx', { yhm: approver.yhm })).toMatchObject([{ bxje: '70' }])
})

test('an approver never reads the items of the claim that he opened before', async () => {
  const [applicant, approver, payer] = ['liuyang', 'ouyangwenjing', 'qianwei'].map(signIn)
  // Each item is submitted before the next is added, which gives two claims with one item each.
  for (const mc of ['机票', '教材']) {
    await applicant.call('cw/bxglx', 'bxsxadd', { mc, je: 100, id: '', pc: '', dlyhm: applicant.key })
    const claim = { bxsm: `${mc}费`, fj: '', splx: '一级审批' as const, spr: approver.yhm, fkspr: payer.yhm }
    await applicant.call('cw/bxglx', 'bxsqtj', { sqr: applicant.key, ...claim })
  }
  const page = await phoneOf(address, 'ouyangwenjing')
  await openEntry(page, '审批', '报销审批', '2')
  const card = page.locator('.popup-card')
  await row(page, '机票费').getByRole('button', { name: '事项' }).tap()
  await card.getByText('机票').waitFor()
  await answer(page, '关闭')

  let release = () => {}
  // The promise's callback runs at once, so release is the real resolver from here on. Until it is
  // called, requests to this address wait, which keeps the card in its loading state.
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/bxglx.ashx', (route) => held.then(() => route.continue()))
  await row(page, '教材费').getByRole('button', { name: '事项' }).tap()
  await card.getByText('加载中...').waitFor()
  // This must be checked before the release: only now could the previous claim's item still stand
  // in the card.
  expect(await card.innerText()).not.toContain('机票')
  release()
  await card.getByText('教材').waitFor()
  await answer(page, '关闭')
  await press(page, '通过')
  await said(page, '审批成功')
  await tab(page, '终审通过').tap()
  await row(page, '教材费').getByText('刘洋->欧阳文静->审批结束').waitFor()
})

test('a claim that was changed and sent again is not passed from its old row', async () => {
  const [applicant, approver, payer] = ['yuchijiawen', 'gumingyuan', 'qianwei'].map(signIn)
  // An empty pc adds to a new draft, a given one to the claim that already bears it.
  const add = (mc: string, je: number, pc = '') =>
    applicant.call('cw/bxglx', 'bxsxadd', { mc, je, id: '', pc, dlyhm: applicant.key })
  const people = { sqr: applicant.key, spr: approver.yhm, fkspr: payer.yhm }
  const claim = { bxsm: '宴请', fj: '', splx: '一级审批' as const, ...people }
  // The answer is "cg" followed by the claim's pc, so dropping two characters leaves the pc.
  const pc = (await add('餐费', 100)).slice(2)
  await applicant.call('cw/bxglx', 'bxsqtj', claim)

  // His return arrives, but he never hears of it, and his phone reaches nothing else.
  const { page, signIn: enter } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await enter('gumingyuan')
  await openEntry(page, '审批', '报销审批', '1')
  await row(page, '宴请').getByText('宴请-100').tap()
  // The lookahead spares the approval and the list of waiting claims. Other operations whose body
  // starts with czbz= reach the office but lose their answers, the return among them.
  await trouble(page, /^czbz=(?!sp12tg|spr1wspcx)/, loseAnswer)
  await press(page, '退回')
  await page.getByPlaceholder('请输入.....').fill('缺发票')
  await answer(page, '确认')
  // The office takes a new item only once the return has arrived, so polling the addition waits
  // for that moment. It stops at the first success, which leaves one item of 9000 beside the 100.
  await expect.poll(() => add('酒水', 9000, pc)).toBe(`cg${pc}`)
  await answer(page, '取消')
  // The claim is waiting again under the same pc, but the approver's phone still shows it at 100.
  await applicant.call('cw/bxglx', 'bxsqxgtj', { pc, ...claim })

  // The first attempt refers to the old content and is refused; the list then shows 100 + 9000 =
  // 9100, and a second press approves what is now on the screen.
  await press(page, '通过')
  await said(page, '内容已修改，请核对后重新审批')
  await row(page, '宴请-9100').waitFor()
  await press(page, '通过')
  await said(page, '审批成功')
})
