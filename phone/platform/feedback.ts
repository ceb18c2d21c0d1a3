import { closeDialog, showConfirmDialog, showDialog, showNotify, showToast } from 'vant'
import 'vant/es/dialog/style/index'
import 'vant/es/notify/style/index'
import 'vant/es/toast/style/index'
import { reactive } from 'vue'
import { holdBack } from './pages'

export const feedback = reactive({
  /** Text of the loading overlay; the app has one */
  loading: '',
  message: '',
})

/** Covers the screen until `hideLoading`, so that nothing can be touched meanwhile. */
export function showLoading(text = '加载中...') {
  feedback.loading = text
}

export function hideLoading() {
  feedback.loading = ''
}

/** One line in the middle of the screen, for a moment. */
export function toast(text: string, duration = 1500) {
  showToast({ message: text, duration, wordBreak: 'break-word' })
}

/** A bar at the top of the screen; a new text replaces the one shown. */
export function headerAlert(text: string, look: 'msg' | 'error' = 'msg') {
  showNotify({ type: look === 'error' ? 'danger' : 'primary', message: text, duration: 3000 })
}

let closing: ReturnType<typeof setTimeout> | undefined

/** Tells the result of an action in a pop-up that closes itself. */
export function message(text: string, duration = 5000) {
  feedback.message = text
  clearTimeout(closing)
  closing = setTimeout(closeMessage, duration)
}

export function closeMessage() {
  feedback.message = ''
}

interface Question {
  title?: string
  confirm?: string
  cancel?: string
}

/** Asks, and tells whether the answer was yes. */
export async function confirm(question: string, { title = '信息提示', confirm = '确定', cancel = '关闭' }: Question = {}) {
  return answered(
    showConfirmDialog({
      title,
      message: question,
      confirmButtonText: confirm,
      cancelButtonText: cancel,
      closeOnPopstate: false,
    }),
  )
}

/** Says something that must be read; true when its button was pressed. */
export async function inform(text: string, { title = '信息提示', confirm = '确定' }: Question = {}) {
  return answered(showDialog({ title, message: text, confirmButtonText: confirm, closeOnPopstate: false }))
}

function answered(dialog: Promise<unknown>): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (yes: boolean) => {
      release()
      resolve(yes)
    }
    const release = holdBack(() => {
      closeDialog()
      answer(false)
    })
    dialog.then(
      () => answer(true),
      () => answer(false),
    )
  })
}
