import { and, asc, eq, like } from 'drizzle-orm'
import type { ygglx } from '../../wire/admin/staff'
import type { Answered } from '../office/operations'
import { present } from '../office/people'
import { columnsOf } from '../office/rights'
import { users } from '../office/schema'
import { today } from '../office/time'
import { staff as records } from './schema'

export const staff: Answered<typeof ygglx> = {
  yhmjtsr: {
    may: 'staff',
    read: (_, { db }) =>
      db
        .select({ xm: users.xm })
        .from(records)
        .innerJoin(users, eq(users.yhm, records.yhm))
        .where(and(present(), like(records.csrq, `%${today().slice(4)}`)))
        .orderBy(asc(users.yhm))
        .all()
        .map(({ xm }) => xm)
        .join('、'),
  },
  getyhmlmqx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => columnsOf(db, yhm) },
  getyhmlmqxgr: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => columnsOf(db, yhm) },
  dspcountcx: { may: { user: 'yhm' }, read: ({ yhm }, { office }) => office.counts.approvals(yhm) },
  dspyhmcountcx: { may: { user: 'yhm' }, read: ({ yhm }, { office }) => office.counts.own(yhm) },
}
