import { createApp } from 'vue'
import App from './app/App.vue'
import { NoAnswer } from './app/backend'
import { checkSignIn } from './app/polling'
import { restartAt } from './pages'
import { atDesk, keepApp } from './platform/device'
import { followHistory } from './platform/pages'

const app = createApp(App)

/** The user has been told of a missing answer where it was missed, except that his sign-in has ended. */
function isTold(error: unknown): boolean {
  if (!(error instanceof NoAnswer)) return false
  if (error.status === 401) void checkSignIn()
  return true
}

app.config.errorHandler = (error) => {
  if (!isTold(error)) console.error(error)
}
addEventListener('unhandledrejection', (event) => {
  if (isTold(event.reason)) event.preventDefault()
})

if (atDesk) void import('./platform/mouse')
followHistory()
restartAt('pages/login/login')
app.mount('#app')
// When the sign-in screen has all that it needs
setTimeout(keepApp, 2000)
