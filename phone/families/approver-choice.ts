import { computed, reactive, ref } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'
import { reading } from '../app/reading'

/** The persons offered as approver, and the one chosen: the first until the user picks another. */
export function approverChoice(read: () => Promise<ApproverOption[]>) {
  const offered = reading(read)
  const picked = ref('')
  const options = computed(() => (offered.value ?? []).map(({ yhm, xm }) => ({ value: yhm, text: xm })))
  const yhm = computed({
    get: () => (options.value.find(({ value }) => value === picked.value) ?? options.value[0])?.value ?? '',
    set: (yhm) => (picked.value = yhm),
  })
  return reactive({ offered, options, yhm })
}
