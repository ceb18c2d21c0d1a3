import { closeDialog, type DialogOptions, showDialog, showNotify, showToast } from 'vant'
import 'vant/es/dialog/style/index'
import 'vant/es/notify/style/index'
import 'vant/es/toast/style/index'
import { reactive } from 'vue'
import { covered, holdBack } from './pages'

export const feedback = reactive({
  /** Text of the loading overlay; the app has one */
  loading: '',
  message: '',
  notices: [] as string[],
})

/** Covers the screen until `hideLoading`, so that nothing can be touched meanwhile. */
export function showLoading(text = '加载中...') {
  feedback.loading = text
  covered.value = true
}

export function hideLoading() {
  feedback.loading = ''
  covered.value = false
}

/** One line in the middle of the screen, for a moment. */
export function toast(text: string, duration = 1500) {
  // Above whatever has opened since an earlier toast, whose place it takes.
  showToast({ message: text, duration, wordBreak: 'break-word', zIndex: 3000 })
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

/** A notice below the page, beside earlier ones, until it is touched. */
export function notice(text: string) {
  feedback.notices.push(text)
}

export function clearNotices() {
  feedback.notices = []
}

interface Question {
  title?: string
  confirm?: string
  cancel?: string
}

/** Asks, and tells whether the answer was yes. */
export function confirm(question: string, { title = '信息提示', confirm = '确定', cancel = '关闭' }: Question = {}) {
  return answered({
    title,
    message: question,
    confirmButtonText: confirm,
    cancelButtonText: cancel,
    showCancelButton: true,
  })
}

/** Says something that must be read; true when its button was pressed. */
export function inform(text: string, { title = '信息提示', confirm = '确定' }: Question = {}) {
  return answered({ title, message: text, confirmButtonText: confirm })
}

let lastAnswer: Promise<unknown> = Promise.resolve()

/** One dialog at a time: the background may have something to ask while the user is being asked. */
function answered(options: DialogOptions): Promise<boolean> {
  const answer = lastAnswer.then(() => answerTo(options))
  lastAnswer = answer
  return answer
}

function answerTo(options: DialogOptions): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (yes: boolean) => {
      release()
      resolve(yes)
    }
    const release = holdBack(() => {
      closeDialog()
      answer(false)
    })
    showDialog({ ...options, closeOnPopstate: false }).then(
      () => answer(true),
      () => answer(false),
    )
  })
}
