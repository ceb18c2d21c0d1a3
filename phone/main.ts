import { createApp } from 'vue'
import App from './app/App.vue'
import { NoAnswer } from './app/backend'
import { restartAt } from './pages'
import { followHistory } from './platform/pages'

const app = createApp(App)

// The user has been told of a missing answer where it was missed.
app.config.errorHandler = (error) => {
  if (!(error instanceof NoAnswer)) console.error(error)
}
addEventListener('unhandledrejection', (event) => {
  if (event.reason instanceof NoAnswer) event.preventDefault()
})

followHistory()
restartAt('pages/login/login')
app.mount('#app')
