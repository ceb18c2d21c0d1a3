import { eq } from 'drizzle-orm'
import type { yhx } from '../../wire/office/account'
import type { Answered } from './operations'
import { hashPassword, isPassword } from './passwords'
import { users } from './schema'
import { today } from './time'
import { updateFor } from './updates'

/** Compared with when the login name is unknown, so that the answer takes as long as for a known one. */
const nobody = hashPassword('')

export const account: Answered<typeof yhx> = {
  yhmlogin: {
    may: 'anyone',
    async run({ yhm: dlm, mm, cid }, { office, db }) {
      const user = db.select().from(users).where(eq(users.dlm, dlm.trim())).get()
      const known = await isPassword(mm, user?.mm ?? (await nobody))
      if (!user || !known) return 'CW'
      if (user.lgrq && user.lgrq <= today()) return 'LZ'
      const { yhm, xm, yhlx } = user
      const key = office.record(user, '登录系统', {}, () => office.sessions.open(yhm, cid))
      return `TT:${[key, yhm, xm, yhlx].join('a,a')}`
    },
  },
  getappbanben: { may: 'anyone', run: ({ ver }, { office }) => updateFor(office.folder, ver) },
  loginyhmxxts: { may: 'signed-in', read: (_, { office, caller }) => office.messages.handOut(caller.yhm) },
  ygyjdl: { may: 'anyone', run: ({ dlyhm }, { office }) => (office.sessions.caller(dlyhm) ? '' : 'dl') },
  yhmdbsycount: { may: 'signed-in', read: (_, { office, caller }) => office.counts.total(caller.yhm) },
  yhmdbsycx: { may: 'signed-in', read: (_, { office, caller }) => office.counts.todo(caller.yhm) },
}
