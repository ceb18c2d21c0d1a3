import { closeDialog, type DialogOptions, showDialog, showNotify } from 'vant'
import 'vant/es/dialog/style/index'
import 'vant/es/notify/style/index'
import { reactive } from 'vue'
import { covered, holdBack } from './pages'

export const feedback = reactive({
  /** What covers the screen, each for its own work; the last one's text shows */
  covers: [] as { text: string }[],
  /** A tap has had its effect, but a second one of the same finger may still come. */
  shielded: false,
  message: '',
  toast: '',
  notices: [] as string[],
})

/** How long after that the second tap of a double one may come */
const doubleTap = 350
let unshielding: ReturnType<typeof setTimeout> | undefined

/** Keeps the second tap of a double one from what the first has brought under the finger. */
export function shield() {
  feedback.shielded = true
  clearTimeout(unshielding)
  unshielding = setTimeout(() => (feedback.shielded = false), doubleTap)
}

/**
 * Covers the screen, so that nothing can be touched, until the returned function is called. No other work's end
 * lifts this cover.
 */
export function cover(text = '加载中...'): () => void {
  const own = reactive({ text })
  feedback.covers.push(own)
  covered.value = true
  // A keyboard would send the form again.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  return () => {
    feedback.covers = feedback.covers.filter((other) => other !== own)
    covered.value = feedback.covers.length > 0
    shield()
  }
}

/** Covers the screen for as long as the work takes. */
export function underCover<T>(work: Promise<T>, text?: string): Promise<T> {
  return work.finally(cover(text))
}

let fading: ReturnType<typeof setTimeout> | undefined

/** One line in the middle of the screen, for a moment. It takes the place of an earlier one. */
export function toast(text: string, duration = 1500) {
  feedback.toast = text
  clearTimeout(fading)
  fading = setTimeout(() => (feedback.toast = ''), duration)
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

/** A notice over the page's title, after the earlier ones. */
export function notice(text: string) {
  if (!feedback.notices.includes(text)) feedback.notices.push(text)
}

export function clearNotices() {
  feedback.notices = []
}

interface Question {
  title?: string
  confirm?: string
  cancel?: string
  /** Whether there is still something to ask when the question's turn comes; if not, the answer is no. */
  stands?: () => boolean
}

/** Asks, and tells whether the answer was yes. */
export function confirm(question: string, { cancel = '关闭', ...rest }: Question = {}) {
  return answered({ message: question, cancelButtonText: cancel, showCancelButton: true }, rest)
}

/** Says something that must be read; true when its button was pressed. */
export function inform(text: string, question: Question = {}) {
  return answered({ message: text }, question)
}

let lastAnswer: Promise<unknown> = Promise.resolve()

/** One dialog at a time: the background may have something to ask while the user is being asked. */
function answered(options: DialogOptions, question: Question): Promise<boolean> {
  const { title = '信息提示', confirm = '确定', stands = () => true } = question
  const answer = lastAnswer.then(() => stands() && answerTo({ ...options, title, confirmButtonText: confirm }))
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
