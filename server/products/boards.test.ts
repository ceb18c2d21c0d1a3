/*
 * Tests the settlement board, the open days and the settlement reminders in one office with a set
 * clock. Products are shelved directly, the boards are read through the keeper's calls, and the
 * reminders are driven by `toldOn`, which moves the clock, runs the chores and collects what the
 * recipient got. The clock stays where the last `toldOn` left it, so the order of calls within a
 * test matters.
 */
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openOffice } from '../../tests/office'
import { shelve } from '../../tests/product-shelf'
import { passStage, sendStage } from '../../tests/stages'
import { products } from '../families/products/schema'
import { messages, records } from '../office/schema'
import { sample } from '../sample/organisation'
import { settlementReminders } from './boards.schema'

const { office, signIn } = await openOffice()
const keeper = signIn(sample.productManager.dlm)
const recipient = signIn(sample.employee.dlm)

// All tests share the office, so its clock and tables are reset for each. Reminders refer to
// products by foreign key and are therefore emptied before them.
beforeEach(() => {
  vi.setSystemTime('2030-12-25 09:00:00')
  for (const table of [messages, records, settlementReminders, products]) office.db.delete(table).run()
})
afterEach(() => void vi.useRealTimers())

/**
 * Takes the user names joined by commas; an empty text leaves nobody to remind.
 */
const setRecipients = (yhmstr: string) => keeper.call('wd/cpglx', 'settxr', { dlyhm: keeper.key, yhmstr })

/** The office opens on a day, and the recipient's phone asks what is new. */
function toldOn(day: string): string[] {
  vi.setSystemTime(`${day} 09:00:00`)
  for (const chore of office.modules.chores) chore(office)
  const his = eq(messages.yhm, recipient.yhm)
  // Reading also removes the messages, so each call returns only what came since the last one.
  // Those of other people stay.
  return office.db
    .delete(messages)
    .where(his)
    .returning()
    .all()
    .map(({ nr }) => nr)
}

test('each settlement day of the next thirty stands in one panel', async () => {
  // Counted from 2030-12-25 the panels cover day 0, days 1 to 10, 11 to 20 and 21 to 30. The dates
  // are the edges of these, plus yesterday, day 31 and an empty day, which must all be missing.
  const days = '2030-12-24 2030-12-25 2031-01-04 2030-12-26 2031-01-05 2031-01-14 2031-01-15 2031-01-24 2031-01-25'
  for (const cpht_qssj of [...days.split(' '), '']) shelve(office, { jbxx_cpmc: '甲;乙', cpht_qssj })
  // A semicolon parts the panels, so the one in the product's name has to come back full-width or
  // the split would yield too many parts.
  const panels = (await keeper.call('wd/cpglx', 'qsrbdcx', {})).split(';').map((part) => part.split('\n'))
  expect(panels).toEqual([
    ['2030-12-25 甲；乙'],
    ['2030-12-26 甲；乙', '2031-01-04 甲；乙'],
    ['2031-01-05 甲；乙', '2031-01-14 甲；乙'],
    ['2031-01-15 甲；乙', '2031-01-24 甲；乙'],
  ])
})

test('an open day is the day of the month in what was typed, of a reviewed product', async () => {
  // In "每3个月的15日" the 3 counts months and is passed over for 15. "1.5" yields no day, since
  // neither digit stands free of the point, and 32 and 0 lie outside 1 to 31.
  for (const jbxx_kfr of ['15', '05', '每3个月的15日', '31', '32', '0', '1.5', '不定', ''])
    shelve(office, { jbxx_cpmc: jbxx_kfr, jbxx_kfr })
  shelve(office, { jbxx_kfr: '7', stagesPassed: 0 })
  const days = await keeper.call('wd/wjglx', 'getkfr', {})
  // Two products open on the 15th, yet the day is listed once.
  expect(days.map(({ jbxx_kfrint }) => jbxx_kfrint).sort((a, b) => a - b)).toEqual([5, 15, 31])
  expect(await keeper.call('wd/wjglx', 'getkfrcpxx', { kfr: 15 })).toEqual([
    { jbxx_cpmc: '每3个月的15日' },
    { jbxx_cpmc: '15' },
  ])
})

test('the recipients are reminded ten days before and on the day, once however often the office opens', async () => {
  await setRecipients(`${keeper.yhm},${recipient.yhm}`)
  expect(await keeper.call('wd/cpglx', 'gettxr', {})).toMatchObject([{ yhm: keeper.yhm }, { yhm: recipient.yhm }])
  shelve(office, { jbxx_cpmc: '一号', cpht_qssj: '2031-01-05' })
  // The 25th is eleven days ahead and too early. Repeated days stand for a second opening on the
  // same day.
  const days = ['2030-12-25', '2030-12-26', '2030-12-26', '2031-01-04', '2031-01-05', '2031-01-05', '2031-01-06']
  expect(days.map(toldOn)).toEqual([
    [],
    ['清算日提醒：一号将于2031-01-05清算'],
    [],
    [],
    ['清算日提醒：一号今天（2031-01-05）清算'],
    [],
    [],
  ])
  // Seven openings left the keeper two messages, one for each reminder.
  expect(office.messages.waitingFor(keeper.yhm)).toHaveLength(2)
})

test('what fell due while the office was shut or nobody was to be reminded is made up for, but not ancient days', async () => {
  await setRecipients('')
  shelve(office, { jbxx_cpmc: '旧', cpht_qssj: '2029-01-05' })
  shelve(office, { jbxx_cpmc: '一号', cpht_qssj: '2030-12-28' })
  shelve(office, { jbxx_cpmc: '二号', cpht_qssj: '2031-01-09' })
  expect(toldOn('2030-12-28')).toEqual([])
  await setRecipients(recipient.yhm)
  // By now the first product is six days late and has missed both reminders, but gets one message.
  // The second is six days ahead and gets its early one late. The day in 2029 is beyond the thirty
  // days that are made up for.
  expect(toldOn('2031-01-03')).toEqual(['清算日提醒：一号已于2030-12-28到清算日', '清算日提醒：二号将于2031-01-09清算'])
  expect(toldOn('2031-01-04')).toEqual([])
})

test('a settlement day that is moved is reminded of anew', async () => {
  await setRecipients(recipient.yhm)
  shelve(office, { jbxx_cpmc: '一号', cpht_qssj: '2030-12-28' })
  // Sends the reminder for the 28th first. A reminder is remembered by product, day and distance,
  // so only the new day makes the next one possible.
  toldOn('2030-12-25')
  office.db.update(products).set({ cpht_qssj: '2030-12-30' }).run()
  expect(toldOn('2030-12-28')).toEqual(['清算日提醒：一号将于2030-12-30清算'])
})

test('a settlement day that passes its review late is reminded of at once, and not again', async () => {
  await setRecipients(recipient.yhm)
  const [first, final] = [sample.productApprover, sample.productReviewer].map(({ dlm }) => signIn(dlm))
  const cpid = shelve(office, { jbxx_cpmc: '一号', stagesPassed: 1 })
  await sendStage(keeper, first, 'contract', cpid, { cpht_qssj: '2030-12-25' })
  // The day is still only in the run under review, not in the product, so there is nothing to
  // remind of.
  expect(toldOn('2030-12-25')).toEqual([])
  await passStage(first, final, 'contract')
  // No chore has run since the review passed, so the message must come from the passing itself.
  expect(office.messages.waitingFor(recipient.yhm)).toHaveLength(1)
  // The text still says today is the 25th because it was written then and waited. That it is the
  // only one shows that the opening on the 26th added none.
  expect(toldOn('2030-12-26')).toEqual(['清算日提醒：一号今天（2030-12-25）清算'])
})
