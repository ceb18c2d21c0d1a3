import { watch } from 'vue'
import type { CountRow } from '../../wire/office/account'
import { entriesOf, type Tab } from '../../wire/office/entries'
import { notify, setBadge } from '../platform/device'
import { confirm, inform } from '../platform/feedback'
import { asList, callQuietly, tellUnreachable } from './backend'
import { login } from './login-state'
import { dropSignIn } from './sign-out'
import { redDots } from './tab-bar'
import { versionIsCurrent } from './update'

/** A moment between the steps of a pass, so that it never competes with what the user does. */
const pause = () => new Promise((resolve) => setTimeout(resolve, 300))

/** Where the background lights a red dot, by type code */
const tabOfCode = new Map<string, Tab>([['spcbxx', 'sp']])
for (const tab of ['gr', 'yy', 'sp'] as const) {
  for (const { lx } of entriesOf(tab)) if (lx) tabOfCode.set(lx, tab)
}

let timers: ReturnType<typeof setInterval>[] = []

/** Keeps the signed-in user's phone in step with the server, until his sign-in ends. */
export function startPolling() {
  if (!timers.length) {
    timers = [
      setInterval(() => {
        void ggcz()
        void countTodo()
      }, 15_000),
      setInterval(() => void versionIsCurrent('升级完成！'), 60_000),
    ]
  }
  void ggcz()
}

function stopPolling() {
  timers.forEach(clearInterval)
  timers = []
}
watch(
  () => login.g_jmyhm,
  (key) => key || stopPolling(),
  { flush: 'sync' },
)

/** One pass: red dots, queued messages, and whether the sign-in still stands. */
async function ggcz() {
  const asUser = current()
  await pause()
  if (!asUser()) return
  void lightDots(asUser)
  void showMessages(asUser)
  void checkSignIn(asUser)
}

/** Tells whether the same sign-in still stands: replies that come later change nothing. */
function current() {
  const key = login.g_jmyhm
  return () => timers.length > 0 && login.g_jmyhm === key
}

async function lightDots(asUser: () => boolean) {
  const approvals = await callQuietly('xt/ygglx', 'dspcountcx', { yhm: login.g_yhm })
  if (approvals.status !== 200 || !asUser()) return
  await pause()
  if (!asUser()) return
  const own = await callQuietly('xt/ygglx', 'dspyhmcountcx', { yhm: login.g_yhm })
  if (!asUser()) return
  redDots.sp = waitsOn('sp', [...asList(approvals.body!), ...asList(own.body ?? [])])
  if (own.status !== 200) return
  redDots.gr = waitsOn('gr', asList(own.body!))
  redDots.yy = waitsOn('yy', asList(own.body!))
}

const waitsOn = (tab: Tab, rows: CountRow[]) =>
  rows.some(({ lx, spcount }) => tabOfCode.get(lx) === tab && Number(spcount) !== 0)

async function showMessages(asUser: () => boolean) {
  const { body } = await callQuietly('xt/yhx', 'loginyhmxxts', { dlyhm: login.g_jmyhm })
  if (!Array.isArray(body) || !asUser()) return
  for (const { nr } of body) void notify(`【在线】你有新的消息：${nr}。`)
}

export async function checkSignIn(asUser = current()) {
  const key = login.g_jmyhm
  const { body } = await callQuietly('xt/yhx', 'ygyjdl', { dlyhm: key })
  if ((body !== 'dl' && body !== 'sx') || !asUser()) return
  stopPolling()
  // The notice may have to wait for another question, by which the user signs out himself.
  const stands = () => login.g_jmyhm === key
  if (body === 'sx') await inform('登录已失效，请重新登录！', { title: '提示', stands })
  else
    await confirm('此用户已在别处登录 ，你将被强迫下线（请保管好自己的用户密码）！', {
      title: '提示',
      cancel: '取消',
      stands,
    })
  if (stands()) await dropSignIn()
}

async function countTodo() {
  const asUser = current()
  await pause()
  if (!asUser()) return
  const { status, body } = await callQuietly('xt/yhx', 'yhmdbsycount', { dlyhm: login.g_jmyhm })
  if (!asUser()) return
  if (Number.isInteger(body)) setBadge(body!)
  if (!status) tellUnreachable()
}
