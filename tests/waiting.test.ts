import { and, eq, inArray, isNull, ne } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { allStations } from '../server/families/road/road'
import { columnRights, turns, users } from '../server/office/schema'
import { fillWork } from '../server/sample/at-work'
import { sample } from '../server/sample/organisation'
import type { TodoRow } from '../wire/office/account'
import * as Column from '../wire/office/columns'
import { entriesOf, sections, tabNames, tabs } from '../wire/office/entries'
import { back, openEntry, shown } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'

const { office, address } = await openOffice()
const { db, counts } = office

// All of it has waited since an earlier year than the one with which the lists open.
vi.setSystemTime('2025-11-12 10:00')
await fillWork(office)
vi.useRealTimers()
db.update(turns).set({ shown: null }).where(isNull(turns.outcome)).run()
// What waits for approvers and helpers goes to one of them, who spares us a dozen sign-ins.
const ofOne = allStations().flatMap(({ duty, lx }) => (duty === 'decide' || duty === 'do' ? lx! : []))
db.update(turns)
  .set({ yhm: sample.administrator.yhm })
  .where(and(isNull(turns.outcome), inArray(turns.lx, ofOne)))
  .run()
// Nobody holds a column any longer, but for the one whose work waits for all its holders.
db.delete(columnRights)
  .where(ne(columnRights.lmid, String(Column.detailsReviewers)))
  .run()

const everybody = db.select().from(users).where(isNull(users.lgrq)).all()
const openTurns = ({ yhm, lx }: TodoRow) =>
  db
    .select()
    .from(turns)
    .where(and(eq(turns.yhm, yhm), eq(turns.lx, lx), isNull(turns.outcome)))
    .all()

test('every counted code has one entry, and every entry with a code has work in the sample', () => {
  const ofEntries = tabs.flatMap(entriesOf).flatMap(({ lx }) => lx ?? [])
  const ofStations = allStations().flatMap(({ duty, lx }) => (duty ? [lx] : []))
  const ofLists = office.modules.pendingLists.flatMap(({ lx }) => (typeof lx === 'string' ? lx : []))
  const ofSample = everybody.flatMap(({ yhm }) => [...counts.approvals(yhm), ...counts.own(yhm)]).map(({ lx }) => lx)
  expect([...new Set([...ofStations, ...ofLists, ...ofSample])].sort()).toEqual(ofEntries.sort())
  expect(new Set(ofSample)).toEqual(new Set(ofEntries))
})

/** Few people who between them have work under every code at every station, employees and customers apart */
const met = new Set<string>()
const cases = everybody
  .map((user) => ({ ...user, todo: counts.todo(user.yhm) }))
  .sort((a, b) => b.todo.length - a.todo.length)
  .map(({ dlm, yhlx, todo }) => ({
    dlm,
    yhlx,
    work: todo.filter((item) => {
      const before = met.size
      for (const at of ['', ...openTurns(item).map(({ station }) => station)]) met.add(`${yhlx} ${item.lx} ${at}`)
      return met.size > before
    }),
  }))
  .filter(({ work }) => work.length)

const tabOf = (lx: string) => tabs.find((tab) => entriesOf(tab).some((entry) => entry.lx === lx))!

/** A code's entry on its tab home, with its count */
function entryOf(page: Page, lx: string) {
  const tab = tabOf(lx)
  const section = sections[tab].find(({ entries }) => entries.some((entry) => entry.lx === lx))!
  const { title } = section.entries.find((entry) => entry.lx === lx)!
  return shown(page)
    .locator('section', { has: page.locator('h2', { hasText: section.title }) })
    .locator('button', { hasText: new RegExp(`^\\s*\\d+\\s*${title}\\s*$`) })
}

/** How many records a screen tells of: as rows, and as numbers on the ways to its other lists. */
async function recordsOn(page: Page) {
  const numbers = await shown(page).locator('.van-badge').allTextContents()
  return numbers.reduce((sum, number) => sum + parseInt(number), await shown(page).locator('li').count())
}

test.each(cases)(
  'what waits for $dlm lights its tab and its entry, and shows behind it',
  async ({ dlm, yhlx, work }) => {
    const page = await phoneOf(address, dlm)
    // Customers have neither tabs nor 待办事宜.
    const isEmployee = yhlx === 'yg'
    for (const tab of new Set(work.map(({ lx }) => tabOf(lx)))) {
      const home = page.locator('.tab-bar').getByRole('tab', { name: tabNames[tab] })
      if (isEmployee) await home.locator('.van-badge--dot').tap()
      for (const { lx, spcount } of work.filter(({ lx }) => tabOf(lx) === tab)) {
        expect(await entryOf(page, lx).locator('.van-badge').textContent(), lx).toBe(String(spcount))
      }
    }

    if (isEmployee) await openEntry(page, '个人', '待办事宜')
    for (const item of work) {
      const { lx, mc, spcount } = item
      const link = isEmployee
        ? shown(page)
            .locator('li', { hasText: `${mc}${spcount} 项` })
            .locator('.row-link')
        : entryOf(page, lx)
      await link.dispatchEvent('click')
      await link.waitFor({ state: 'hidden' })
      const soon = <T>(look: () => T) => expect.poll(look, { message: lx, interval: 20 })
      await soon(() => openTurns(item).filter((turn) => !turn.shown)).toEqual([])
      // The answer to a change of one's own details is no list, but the record itself.
      if (lx === 'grxx') await soon(() => counts.own(item.yhm)).not.toContainEqual({ lx, spcount })
      else await soon(() => recordsOn(page)).toBeGreaterThanOrEqual(spcount)
      await back(page)
    }
  },
)
