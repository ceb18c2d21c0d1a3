import { reactive } from 'vue'
import { categoryChoice } from './categories'

/** A document that is being written, for an approver or for the store. */
export function documentForm() {
  const form = reactive({
    hdzt: '',
    fjstr: '',
    category: categoryChoice(),
    values: () => ({ hdzt: form.hdzt, fjstr: form.fjstr, lbid: form.category.value }),
    /** Follows the office's reply: a document that was taken leaves the form, a category that is gone the choice. */
    answered(reply: string) {
      if (reply === 'cg') form.hdzt = form.fjstr = ''
      if (reply === 'wlb') void form.category.offered.load()
      return reply
    },
  })
  return form
}

export type DocumentForm = ReturnType<typeof documentForm>
