import { computed, reactive, ref } from 'vue'
import type { PlanKind } from '../../wire/plans/kinds'
import { periodOn } from '../../wire/plans/periods'
import { faultOfPlan, type PlanRecord } from '../../wire/plans/plans'
import { call } from '../app/backend'
import { asSent, withLineBreaks } from '../app/line-breaks'
import { login } from '../app/login-state'
import { today } from '../app/periods'
import { succeeded } from '../families/outcome'
import { confirm, toast } from '../platform/feedback'
import { addressing } from './addressing'

const refusals = { cz: '已经存在', wbm: '您已不能为该单位填写计划，请重新选择', wspr: '审批人已变更，请重新选择' }

/** The form of a new plan. A draft takes its place for a while, and what was typed there waits. */
export function planForm(kind: PlanKind) {
  const { unit, approver } = addressing(kind)
  const fresh = reactive({ ...periodOn(kind, today()), nrlx: '文字' as PlanRecord['nrlx'], wznr: '', fjstr: '' })
  const edited = ref<{ draft: PlanRecord; fields: typeof fresh; unitBefore?: string }>()
  const fields = computed(() => edited.value?.fields ?? fresh)

  /** A new plan's pictures lie in today's period whichever is chosen, until the server files them under that sent. */
  const storedIn = fresh.riqi

  function isChanged() {
    if (!edited.value) return false
    const { draft, fields } = edited.value
    const differs = (['zc', 'nrlx', 'fjstr'] as const).some((field) => fields[field] !== draft[field])
    return differs || asSent(fields.wznr) !== draft.nr
  }

  /** Back to the new plan. */
  function dropDraft() {
    if (unit && edited.value?.unitBefore) unit.value = edited.value.unitBefore
    edited.value = undefined
  }

  /** The same, unless the author wants to keep what he has changed in the draft. */
  async function leaveDraft() {
    if (!isChanged() || (await confirm('放弃对待提交计划的修改？', { confirm: '放弃', cancel: '继续修改' })))
      dropDraft()
  }

  async function edit(draft: PlanRecord) {
    if (isChanged() && edited.value!.draft.id === draft.id) return
    await leaveDraft()
    if (edited.value) return
    const { riqi, zc, nrlx, nr, fjstr, bmid } = draft
    edited.value = { draft, fields: { riqi, zc, nrlx, wznr: withLineBreaks(nr), fjstr }, unitBefore: unit?.value }
    if (unit) unit.value = bmid!
  }

  /** Sends what the form holds; true when the server has taken it. */
  async function submit(): Promise<boolean> {
    const plan = { ...fields.value, wznr: asSent(fields.value.wznr), spr: approver.yhm, bmid: unit?.value }
    const fault = faultOfPlan(plan)
    if (fault) {
      toast(fault)
      return false
    }
    const jhbh = edited.value?.draft.jhbh
    const reply = await call(kind.endpoint, `${kind.prefix}${jhbh ? 'xg' : 'tj'}`, {
      yhm: login.g_jmyhm,
      ...plan,
      jhbh: jhbh ?? '0',
    })
    if (reply === 'wbm') void unit?.offered.load()
    if (reply === 'wspr') void approver.offered.load()
    if (!succeeded(reply, '已提交', refusals)) return false
    if (jhbh) dropDraft()
    else Object.assign(fresh, { wznr: '', fjstr: '' })
    return true
  }

  return reactive({
    fields,
    unit,
    approver,
    /** The draft that is being edited */
    draft: computed(() => edited.value?.draft),
    /** The period in whose folder the form's pictures lie */
    storedIn: computed(() => edited.value?.draft.riqi ?? storedIn),
    edit,
    leaveDraft,
    dropDraft,
    submit,
  })
}
