import { reactive, toRefs } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'
import { optionChoice } from './option-choice'

/** The persons offered as approver, and the one chosen: the first until the user picks another. */
export function approverChoice(read: () => Promise<ApproverOption[]>, empty: string) {
  const { offered, options, value } = toRefs(optionChoice(read, ({ yhm, xm }) => ({ value: yhm, text: xm }), empty))
  return reactive({ offered, options, yhm: value })
}
