/*
 * Follows requests for leave and overtime through an open office, and checks after each stage that
 * a manager's badges, to-do list, total and approval lists show the same. He is approver and
 * applicant at once, so both kinds of waiting work meet in his counts. The stages build on each
 * other and can't be reordered.
 */
import { expect, test } from 'vitest'
import { askForLeave, askForOvertime } from '../../tests/asking'
import { openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'

const { signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)

/** What waits for the manager by type code, after making sure that all counts and lists agree on it. */
async function waiting(): Promise<Record<string, number>> {
  const { yhm, key } = manager
  const approvals = await manager.call('xt/ygglx', 'dspcountcx', { yhm })
  const own = await manager.call('xt/ygglx', 'dspyhmcountcx', { yhm })
  const todo = await manager.call('xt/yhx', 'yhmdbsycx', { dlyhm: key })
  const counts = (rows: { lx: string; spcount: number }[]) =>
    Object.fromEntries(rows.map(({ lx, spcount }) => [lx, spcount]))
  expect(counts(todo)).toEqual(counts([...approvals, ...own]))
  const total = todo.reduce((sum, { spcount }) => sum + spcount, 0)
  expect(await manager.call('xt/yhx', 'yhmdbsycount', { dlyhm: key })).toBe(total)

  const leave = await manager.call('rs/qjglx', 'sprwspcx', { yhm })
  const overtime = await manager.call('rs/jbglx', 'sprwspcx', { yhm })
  // A type with nothing waiting has no row at all, so an empty list must be dropped here rather
  // than expected as 0.
  expect(counts(approvals)).toEqual(
    Object.fromEntries(Object.entries({ qjsp: leave.length, jbsp: overtime.length }).filter(([, count]) => count)),
  )
  return counts(todo)
}

test('badges, to-do list and lists agree on what waits for a user in each of his roles', async () => {
  expect(await waiting()).toEqual({})
  await askForLeave(employee, manager)
  await askForLeave(employee, manager, '看病')
  await askForOvertime(employee, manager)
  // His own request waits for the leader, so it adds nothing to his counts yet.
  await askForLeave(manager, leader)
  expect(await waiting()).toEqual({ qjsp: 2, jbsp: 1 })

  // The leader's approval brings the manager one `qjxx`, news of his own request, while sending
  // one back himself lowers `qjsp` from 2 to 1.
  const [{ id }] = await leader.call('rs/qjglx', 'sprwspcx', { yhm: leader.yhm })
  await leader.call('rs/qjglx', 'sptg', { id, dlyhm: leader.key })
  const [first] = await manager.call('rs/qjglx', 'sprwspcx', { yhm: manager.yhm })
  await manager.call('rs/qjglx', 'spth', { id: first.id, yj: '请先交接', dlyhm: manager.key })
  expect(await waiting()).toEqual({ qjsp: 1, jbsp: 1, qjxx: 1 })

  // Opening this list is what clears `qjxx`, so the counts are taken before and after it.
  expect(await manager.call('rs/qjglx', 'yhmsptgcx', { yhm: manager.yhm, riqi: '2026-03' })).toHaveLength(1)
  expect(await waiting()).toEqual({ qjsp: 1, jbsp: 1 })
})
