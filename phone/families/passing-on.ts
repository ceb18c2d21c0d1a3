import type { RecordRow } from '../../wire/requests/request'
import { read } from '../app/backend'
import { login } from '../app/login-state'
import { noLeader } from '../app/offer'
import type { PersonQuestion } from './desk'

/** The question of a manager who passes a request on: which of his leaders in charge for the kind decides next? */
export const whichLeader = (lx: 'jb' | 'bq', { sqr }: RecordRow): PersonQuestion => ({
  role: '审批人',
  people: () => read('xt/zgbmx', 'getzgldyhm', { yhm: login.g_yhm, lx }),
  empty: noLeader(lx),
  except: sqr,
})
