import type { FastifyInstance } from 'fastify'
import { log } from './log'
import type { Office } from './office'
import { today } from './time'

/** Does the areas' chores now, and at the start of each day while the server is open. One that fails is tried again. */
export function doChores(server: FastifyInstance, office: Office) {
  let doneOn = ''
  const look = () => {
    if (doneOn === today()) return
    try {
      for (const chore of office.modules.chores) chore(office)
      doneOn = today()
    } catch (error) {
      log.error(error, 'chores not done')
    }
  }
  look()
  const timer = setInterval(look, 60_000).unref()
  server.addHook('onClose', async () => clearInterval(timer))
}
