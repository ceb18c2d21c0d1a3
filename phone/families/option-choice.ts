import { computed, reactive, ref } from 'vue'
import { offer } from '../app/offer'

/** What the server offers for a `PickField`, and the value chosen: the first until the user picks another. */
export function optionChoice<Row>(
  read: () => Promise<Row[]>,
  optionOf: (row: Row) => { value: string; text: string },
  empty: string,
) {
  const offered = offer(read, empty)
  const picked = ref('')
  const options = computed(() => (offered.value ?? []).map(optionOf))
  const value = computed({
    get: () => (options.value.find(({ value }) => value === picked.value) ?? options.value[0])?.value ?? '',
    set: (value) => (picked.value = value),
  })
  return reactive({ offered, options, value })
}
