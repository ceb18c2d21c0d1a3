import { reactive } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'

/** The persons offered as approver, and the one chosen: the first until the user picks another. */
export function approverChoice(read: () => Promise<ApproverOption[]>) {
  const choice = reactive({ options: [] as { value: string; text: string }[], yhm: '' })
  void read().then((people) => {
    choice.options = people.map(({ yhm, xm }) => ({ value: yhm, text: xm }))
    choice.yhm = people[0]?.yhm ?? ''
  })
  return choice
}
