/*
 * Measures notices in a group of 30,000, of which 200 are approved and 20 still wait. One office
 * serves polling, reading and publishing in this order, and publishing comes last because it
 * approves the waiting notices and so changes what readers would get. fillNotices submits and
 * approves through perform rather than by inserting rows, so whatever the endpoint writes for a
 * notice is there.
 */
import * as Column from '../../wire/office/columns'
import type { Office } from '../office/office'
import { perform } from '../office/perform'
import { columnRights } from '../office/schema'
import { today } from '../office/time'
import { Connection, type Sender } from './connection'
import { employeeAt, fillGroup } from './group'
import { type Bench, openBench, type Question, timeAnswers } from './harness'
import { comparePolling } from './polling'

const size = 30_000
const earlier = 200
const times = 20

/** Notices to a large group, in which everybody has left hundreds unread. */
export async function messages() {
  const bench = await openBench(fillNotices)
  await comparePolling(bench)
  await measureReading(bench)
  await measurePublishing(bench)
}

/**
 * The audience is spread last, so its fields win over the empty ones. Passing one also replaces
 * the default, so xzjtstr is then absent.
 */
const noticeOf = (author: Sender, audience: object = { xzjtstr: '1' }) => ({
  czbz: 'tztjfbm',
  fqr: author.key,
  hdzt: '关于节假日放假及值班安排的通知',
  nrlx: '文字',
  hdnr: '放假期间各公司须安排专人值班，值班表报综合管理部。'.repeat(12),
  fjstr: '',
  spr: employeeAt(1).yhm,
  lx: 'yg',
  xzyhstr: '',
  xzbmstr: '',
  xzkhyhstr: '',
  xzkhbmstr: '',
  ...audience,
})

/** The first employee writes and the second approves. The notices have the keys 1, 2, …; the last ones still wait. */
export async function fillNotices(office: Office, people = size) {
  await fillGroup(office, people)
  const [author, approver] = [0, 1].map(employeeAt).map(({ yhm }) => ({ yhm, key: office.sessions.open(yhm, '') }))
  // fillGroup gives every column to the first employee alone, so the approver gets the one he
  // needs here, before the first approval.
  office.db
    .insert(columnRights)
    .values({ yhm: approver.yhm, lmid: String(Column.noticeApprovers) })
    .run()
  // In an empty office the counter equals the key of the notice just submitted. Notices 1 to 200
  // are approved at once, 201 to 220 are left for measurePublishing.
  for (let hdbh = 1; hdbh <= earlier + times; hdbh++) {
    done(await perform(office, 'xx/tzx', noticeOf(author), author.key))
    const pass = { czbz: 'tzsptg', hdbh: String(hdbh), yhm: approver.yhm }
    if (hdbh <= earlier) done(await perform(office, 'xx/tzx', pass, approver.key))
  }
}

function done(reply: unknown) {
  // A refused step stops the filling, as otherwise the counter and the keys would drift apart and
  // the figures would be about fewer notices.
  if (reply !== 'cg') throw new Error(`A step of a notice was answered with ${reply}`)
}

async function measureReading({ port, phones }: Bench) {
  const ofReader =
    (czbz: string): Question =>
    (time) => {
      // The steps of 293 pick a different reader each time: 0, 293, 586 … up to 29,007 in the
      // hundredth round. The notices opened are then 1 to 100, all of them approved.
      const reader = phones[(time * 293) % size]
      return [reader, 'xx/tzx', { czbz, yhm: reader.yhm, riqi: today().slice(0, 7), hdbh: String(1 + time) }]
    }
  await timeAnswers(`A reader of ${earlier} notices to ${size} people`, port, {
    'his unread notices': ofReader('alltzfbcxbyyhmwck'),
    'his notices of the month': ofReader('alltzfbcxbyyhm'),
    'opening one': ofReader('yhmcktz'),
  })
}

async function measurePublishing({ port, phones: [author, approver] }: Bench) {
  const candidates = { czbz: 'allygcxuniorderxmfbm', gjz: '' }
  const connection = new Connection(port)
  // Fetched before the timing starts, because the notice that names everybody needs the numbers of
  // the whole staff.
  const staff: { yhm: string }[] = JSON.parse(await connection.send(author, 'xt/ygglx', candidates))
  connection.close()
  const byName = noticeOf(author, { xzyhstr: staff.map(({ yhm }) => yhm).join() })
  // The order matters: each question is asked 20 times before the next one begins, so notices 201
  // to 220 are all published when their view logs are asked for. More rounds than waiting notices
  // would run past 220.
  const questions: Record<string, Question> = {
    'publishing it': (time) => [
      approver,
      'xx/tzx',
      { czbz: 'tzsptg', hdbh: String(earlier + 1 + time), yhm: approver.yhm },
    ],
    'its view log': (time) => [author, 'xx/tzx', { czbz: 'ckqkcx', hdbh: String(earlier + 1 + time) }],
    'the whole staff to choose from': () => [author, 'xt/ygglx', candidates],
    'submitting one that names each of them': () => [author, 'xx/tzx', byName],
  }
  await timeAnswers(`One more notice to ${size} people`, port, questions, times)
}
