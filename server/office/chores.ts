import type { FastifyInstance } from 'fastify'
import { log } from './log'
import type { Office } from './office'
import { forgetOldReplies } from './replies'
import { today } from './time'

/**
 * Does the chores now, and at the start of each day while the server is open. One that fails is tried again.
 * The use of sessions is written down every minute.
 */
export function doChores(server: FastifyInstance, office: Office) {
  let doneOn = ''
  const look = () => {
    try {
      office.sessions.saveUses()
      if (doneOn === today()) return
      office.sessions.sweep()
      forgetOldReplies(office.db)
      for (const chore of office.modules.chores) chore(office)
      doneOn = today()
    } catch (error) {
      log.error(error, 'chores not done')
    }
  }
  look()
  const timer = setInterval(look, 60_000).unref()
  server.addHook('onClose', async () => {
    clearInterval(timer)
    look()
  })
}
