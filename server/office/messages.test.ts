/*
 * Tests how queued messages reach a phone, on one office that serves over a real socket. Rows are
 * put straight into the table, and a poll hands them out but deletes them only once the answer has
 * been carried. As the deletion trails the answer, each test first waits until the table is empty.
 */
import { once } from 'node:events'
import { connect } from 'node:net'
import { beforeEach, expect, test, vi } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'
import { messages } from './schema'

const { office, address, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)

const queue = (nr: string) => office.db.insert(messages).values({ yhm: employee.yhm, nr }).run()
const poll = (who: Client) => who.call('xt/yhx', 'loginyhmxxts', { dlyhm: who.key })
const allGone = () => expect.poll(() => office.db.select().from(messages).all()).toEqual([])

beforeEach(allGone)

test('a queued message is handed out once, to its user only', async () => {
  const texts = ['会议改在下午三点', '请补交附件']
  texts.forEach(queue)
  expect(await poll(manager)).toEqual([])
  // All three polls may find the messages waiting, but `handOut` looks again after its await, so
  // one takes both and the others answer [].
  const replies = await Promise.all([poll(employee), poll(employee), poll(employee)])
  expect(replies.flat()).toEqual(texts.map((nr) => ({ nr })))
  queue('会议取消')
  expect(await poll(employee)).toEqual([{ nr: '会议取消' }])
  await allGone()
})

test.each(['hangs up before the answer', 'turns the answer down'])('a phone that %s loses no message', async (how) => {
  queue('请补交附件')
  // The second case gets the same spy again, so the first case's results have to be cleared.
  const handOut = vi.spyOn(office.messages, 'handOut').mockClear()
  const form = `czbz=loginyhmxxts&dlyhm=${employee.key}`
  const socket = connect(Number(new URL(address).port), '127.0.0.1')
  await once(socket, 'connect')
  socket.write(
    `POST /App_ashx/xt/yhx.ashx HTTP/1.1\r\nhost: office\r\nauthorization: Bearer ${employee.key}\r\n` +
      `content-type: application/x-www-form-urlencoded\r\ncontent-length: ${form.length}\r\n\r\n${form}`,
  )
  if (how === 'hangs up before the answer') socket.destroy()
  else socket.once('readable', () => socket.resetAndDestroy())
  await expect.poll(() => handOut).toHaveResolved()
  // Until the lost answer is noticed, the message counts as on its way and a poll gives [], hence
  // the repeated asking.
  await expect.poll(() => poll(employee)).toEqual([{ nr: '请补交附件' }])
})
