import { ref } from 'vue'
import type { Draft, FlowEndpoint, NoticeRecord } from '../../wire/messages/flow'
import * as Column from '../../wire/office/columns'
import { call, read } from '../app/backend'
import { login } from '../app/login-state'
import { noHolder } from '../app/offer'
import { approverChoice } from '../families/approver-choice'
import type { Action, DeskTab } from '../families/desk'
import { succeeded } from '../families/outcome'
import type { StateList } from '../families/state-list'
import { confirm, toast, underCover } from '../platform/feedback'
import { type AudienceChoice, missing } from './audience'
import { viewLogAction } from './rows'

interface Desk {
  endpoint: FlowEndpoint
  audience: AudienceChoice
  pending: StateList<NoticeRecord>
  returned: StateList<NoticeRecord>
  published: Pick<DeskTab<NoticeRecord>, 'list' | 'count'>
  /**
   * Puts a returned record into the form. A desk without this only writes new ones: it asks no question, and keeps
   * its audience for the next.
   */
  takeBack?: (draft: Draft) => void
}

const approvers = { 'xx/tzx': Column.noticeApprovers, 'xx/gwx': Column.documentApprovers }

/** What the authors of notices and of documents do alike: submit, withdraw, delete, and edit again what came back. */
export function authoring({ endpoint, audience, pending, returned, published, takeBack }: Desk) {
  const yhm = login.g_yhm
  const approver = approverChoice(() => read(endpoint, 'sprcx', { yhm }), noHolder('审批人', approvers[endpoint]))
  const tab = ref(0)
  /** The returned record whose place the form will take */
  const replaced = ref<NoticeRecord>()

  const withdraw: Action<NoticeRecord> = {
    text: '撤回',
    look: 'warning',
    ask: '确定撤回，转入退回？',
    send: ({ hdbh }) => call(endpoint, 'chehui', { hdbh, yhm }),
    done: '撤回成功',
    refusals: { ykan: '已阅，不能撤回' },
    to: returned,
  }
  const remove: Action<NoticeRecord> = {
    text: '删除',
    look: 'danger',
    ask: '确定删除？',
    send: ({ hdbh }) => call(endpoint, 'fbdelete', { hdbh, yhm }),
    done: '删除成功',
  }
  const editAgain: Action<NoticeRecord> = {
    text: '重新编辑',
    async send(row) {
      const { hdbh } = row
      // The form changes only once all is read: half an audience would mix with that of an earlier draft.
      const whole = Promise.all([read(endpoint, 'thzhuanfbcx', { hdbh }), audience.readFrom({ endpoint, hdbh })])
      const [[draft], chosen] = await underCover(whole)
      if (!draft) return 'sb'
      takeBack!(draft)
      audience.fill(chosen)
      if (approver.options.some(({ value }) => value === draft.spr)) approver.yhm = draft.spr
      replaced.value = row
      returned.lose(row)
      tab.value = tabs.length - 1
    },
  }
  const tabs: DeskTab<NoticeRecord>[] = [
    { title: '审批中', list: pending, actions: [withdraw] },
    { title: '已退回', list: returned, actions: takeBack ? [editAgain, remove] : [remove] },
    { title: '已发布', ...published, actions: [viewLogAction(endpoint)] },
    { title: '发布管理' },
  ]

  const common = () => ({
    fqr: login.g_jmyhm,
    ...audience.selection(),
    spr: approver.yhm,
    addorxg: replaced.value ? ('xg' as const) : ('add' as const),
    addorxghdbh: replaced.value?.hdbh ?? '',
  })

  /** Sends a form whose content has no `fault`, and tells whether it was taken. */
  async function submit(fault: string | undefined, send: (fields: ReturnType<typeof common>) => Promise<string>) {
    fault ??= approver.yhm ? audience.fault() : '请选择审批人'
    if (fault) return void toast(fault)
    if (takeBack && !(await confirm(replaced.value ? '修改提交状态，确定？' : '新增提交状态，确定？'))) return false
    const reply = await send(common())
    if (reply === 'wspr') void approver.offered.load()
    if (!succeeded(reply, '已提交审批', { ...missing, xgcw: '请设置新增状态' })) return false
    if (replaced.value) returned.rows.change((rows) => rows.filter(({ id }) => id !== replaced.value!.id))
    replaced.value = undefined
    if (takeBack) audience.fill()
    audience.fold()
    pending.gain()
    return true
  }

  function asNew() {
    replaced.value = undefined
    toast('设置增加状态成功！', 3000)
  }

  return { tabs, tab, audience, approver, replaced, submit, asNew: takeBack && asNew }
}

export type Authoring = ReturnType<typeof authoring>
