import { reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { eachOf, productFields, type ProductKey } from '../../wire/products/fields'
import type { Stage, StageRow } from '../../wire/products/stages'
import { call, read } from '../app/backend'
import { withLineBreaks, withMarkers } from '../app/line-breaks'
import { login } from '../app/login-state'
import { noHolder } from '../app/offer'
import { today } from '../app/periods'
import { approverChoice } from '../families/approver-choice'
import type { Action, DeskTab } from '../families/desk'
import { optionChoice } from '../families/option-choice'
import { succeeded } from '../families/outcome'
import { type StateList, stateList } from '../families/state-list'
import { confirm, toast } from '../platform/feedback'
import { byWriter, ofRun } from './runs'

export type Values = Partial<Record<ProductKey, string>>

export const refusals = {
  cm: '产品名称已存在',
  wspr: '审批人已变更，请重新选择',
  wtg: '该产品的上一阶段尚未审批通过',
  spz: '该产品已在审批中',
  tr: '该产品已由其他同事提交',
}

/**
 * The writer's side of a stage: his runs by state, and the form, which holds a new run or the change of a row.
 * `afterDeletion` runs when a deleted run has set its product free.
 */
export function writing<S extends Stage>(stage: S, afterDeletion?: () => unknown) {
  type Key = S['entered'][number]
  const { endpoint, name } = stage as Stage
  const keys: readonly Key[] = stage.entered
  const yhm = login.g_yhm

  const wsp = stateList((riqi) => read(endpoint, 'yhmwspcx', { yhm, riqi }), 'year')
  const sptg = stateList(() => read(endpoint, 'yhmsptgcxwrqall', { yhm }))
  const spth = stateList((riqi) => read(endpoint, 'yhmspthcx', { yhm, riqi }), 'year')
  const approver = approverChoice(() => read(endpoint, 'bmsprcx', { yhm }), noHolder('审批人', stage.approvers))

  const form = shallowReactive<Values>({})
  /** The row that the form changes, and the list in which it stands until that is sent */
  const changing = shallowRef<{ row: StageRow; list: StateList<StageRow> }>()
  const tab = ref(1)
  /** Counts how often the form was filled anew */
  const fillings = ref(0)

  const isLong = (key: ProductKey) => productFields[key].control === 'long'

  /** Fills the form with the values, and leaves the other fields empty. */
  function fill(values: Values) {
    for (const key of keys) {
      const value = values[key] ?? productFields[key].options?.[0] ?? ''
      form[key] = isLong(key) ? withLineBreaks(value) : value
    }
    approver.yhm = ''
    fillings.value++
  }

  /** Makes the form that of a new run, as when the screen opens. */
  function begin() {
    changing.value = undefined
    fill(
      eachOf(
        keys.filter((key) => productFields[key].control === 'day'),
        () => today(),
      ),
    )
  }
  begin()

  /** The form as it travels; nothing while it has no approver, which the user is told. */
  function fields() {
    if (!approver.yhm) return void toast('请选择审批人')
    const values = eachOf(keys, (key) => (isLong(key) ? withMarkers(form[key]!) : form[key]!))
    return { sqr: login.g_jmyhm, spr: approver.yhm, ...values }
  }

  /** Asks and sends. True when the server has taken the run; the form then holds `next`. */
  async function submit(send: (form: NonNullable<ReturnType<typeof fields>>) => Promise<string>, next: Values) {
    const sent = fields()
    if (!sent || !(await confirm('确定操作？'))) return false
    const reply = await send(sent)
    if (reply === 'wspr') void approver.offered.load()
    if (!succeeded(reply, '已提交', refusals)) return false
    changing.value?.list.lose(changing.value.row)
    changing.value = undefined
    fill(next)
    wsp.gain()
    return true
  }

  const change = (list: StateList<StageRow>): Action<StageRow> => ({
    text: '转入修改',
    send(row) {
      changing.value = { row, list }
      fill(row)
      tab.value = 0
    },
  })
  const withdraw: Action<StageRow> = {
    text: '撤回',
    look: 'warning',
    ask: '确定操作？',
    send: ({ id }) => call(endpoint, 'sqcheh', { id, yhm }),
    done: '撤回成功',
    refusals: { yk: '已阅，不能撤回' },
    to: spth,
  }
  const remove: Action<StageRow> = {
    text: '删除',
    look: 'danger',
    ask: '确定操作？',
    async send({ cpid }) {
      const reply = await call(endpoint, 'deletesj', { cpid, yhm })
      if (reply !== 'cg') return reply
      if (changing.value?.row.cpid === cpid) begin()
      // Where it was a change, what had passed before it is back.
      void sptg.load()
      afterDeletion?.()
      return reply
    },
    done: '删除成功',
  }

  const toApprover = (row: StageRow) => `审批人：${ofRun(stage, row, 'spr1xm')}`
  function returned(row: StageRow) {
    // A colleague's run stands here once he writes no longer.
    const writer = row.sqr === yhm ? '' : `${byWriter(row)}，`
    return `${writer}${toApprover(row)}${ofRun(stage, row, 'sp1') === '0' ? '\n已撤回' : ''}`
  }
  const passed = (row: StageRow) => `${byWriter(row)}，${toApprover(row)}->${ofRun(stage, row, 'spr2xm')}`
  const tabs: DeskTab<StageRow>[] = [
    { title: `添加${name}` },
    { title: '审批中', list: wsp, note: toApprover, actions: [withdraw] },
    { title: `${name}退回`, list: spth, note: returned, actions: [change(spth), remove] },
    { title: `${name}通过`, list: sptg, note: passed, actions: [change(sptg)] },
  ]

  return reactive({ form, changing, approver, tab, fillings, fill, begin, fields, submit, tabs })
}

export type Writing = Pick<ReturnType<typeof writing<Stage>>, 'approver' | 'changing' | 'fillings' | 'begin'>

/** The products whose turn has come for a later stage, and the one chosen. `before` names the stage before. */
export function productChoice(endpoint: 'wd/htglx' | 'wd/zhglx', before: string) {
  const choice = optionChoice(
    () => read(endpoint, 'htcpmccx', {}),
    ({ cpid, jbxx_cpmc }) => ({ value: cpid, text: jbxx_cpmc }),
    `没有可选的产品，${before}终审通过后才能填写`,
  )
  // What was typed is meant for the product that showed, whichever comes first when the offer is read again.
  watch(
    () => choice.value,
    (cpid) => (choice.value = cpid),
  )
  const drop = (sent: string) => choice.offered.change((all) => all.filter(({ cpid }) => cpid !== sent))
  return Object.assign(choice, { drop })
}
