/*
 * Signs people in and out, and answers what a phone asks about its session, its app's version and
 * the work that waits for its user. A sign-in passes the brake before its password is compared,
 * and only a right one opens a session, in the same recorded operation that notes the phone. The
 * other answers come from the office's sessions, messages, counts and folder.
 */
import { eq } from 'drizzle-orm'
import type { yhx } from '../../wire/office/account'
import type { Answered } from './operations'
import { isOwnPhone, noteOwnPhone } from './own-phones'
import { isPassword, nobodysPassword } from './passwords'
import { users } from './schema'
import { today } from './time'
import { updateFor } from './updates'

export const account: Answered<typeof yhx> = {
  yhmlogin: {
    may: 'anyone',
    async run({ yhm: typed, mm, cid, mark }, { office, db, connection: { address } }) {
      const dlm = typed.trim()
      const named = () => db.select().from(users).where(eq(users.dlm, dlm)).get()
      const asked = named()
      const knownBy = asked && mark && isOwnPhone(db, asked.yhm, mark) ? 'phone' : undefined
      const attempt = { dlm, yhm: asked?.yhm, address, knownBy } as const
      const isRight = await office.brake.check(attempt, () => isPassword(mm, asked?.mm ?? nobodysPassword))
      // The account may have changed while the hash was made.
      const user = named()
      // A password hash that was changed meanwhile counts as wrong too: what was typed was
      // compared with the old one.
      if (!isRight || !user || user.mm !== asked?.mm) return 'CW'
      // The date itself already shuts him out. Asked after the password, so only who knows that
      // learns of it.
      if (user.lgrq && user.lgrq <= today()) return 'LZ'
      const { yhm, xm, yhlx } = user
      const key = office.record(user, '登录系统', {}, () => {
        if (mark) noteOwnPhone(db, yhm, mark)
        return office.sessions.open(yhm, cid)
      })
      return `TT:${[key, yhm, xm, yhlx].join('a,a')}`
    },
  },
  yhmzx: {
    may: 'signed-in',
    log: '注销系统',
    write(_, { office, caller }) {
      office.sessions.end(caller.yhm)
      return 'cg'
    },
  },
  getappbanben: { may: 'anyone', run: ({ ver }, { office }) => updateFor(office.folder, ver) },
  loginyhmxxts: {
    may: 'signed-in',
    run: (_, { office, caller, connection }) => office.messages.handOut(caller.yhm, connection),
  },
  ygyjdl: {
    may: 'anyone',
    // Open to anyone, since a phone whose session has ended must be able to ask: '' while it
    // lasts, 'dl' if another took its place, else 'sx'.
    run({ dlyhm }, { office: { sessions } }) {
      if (sessions.caller(dlyhm)) return ''
      return sessions.wasReplaced(dlyhm) ? 'dl' : 'sx'
    },
  },
  yhmdbsycount: { may: 'signed-in', read: (_, { office, caller }) => office.counts.total(caller.yhm) },
  yhmdbsycx: { may: 'signed-in', read: (_, { office, caller }) => office.counts.todo(caller.yhm) },
}
