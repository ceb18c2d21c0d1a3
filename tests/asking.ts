import type { Office } from '../server/office/office'
import { records, turns } from '../server/office/schema'
import type { Client } from './office'

const evening = { ksrq: '2026年03月07日 18:00', jsrq: '2026年03月07日 21:00' }

/** Files a leave request with a manager of the applicant. */
export function askForLeave(applicant: Client, manager: Pick<Client, 'yhm'>, qjsm = '搬家') {
  return applicant.call('rs/qjglx', 'qjtj', {
    sqr: applicant.key,
    ...evening,
    qjlx: '事假',
    qjts: 0,
    qjxs: 3,
    qjsm,
    bjfj: '',
    splx: '0',
    splxmc: '->经理',
    spr: manager.yhm,
    zgspr: 0,
  })
}

/** Files the applicant's own overtime with one of his managers. */
export function askForOvertime(applicant: Client, manager: Pick<Client, 'yhm'>) {
  return applicant.call('rs/jbglx', 'jbtj', {
    sqr: applicant.key,
    ...evening,
    xs: 3,
    sm: '季度报表',
    jbyhmstr: applicant.yhm,
    bjfj: '',
    yglx: '部门员工',
    spr: manager.yhm,
    zgspr: 0,
  })
}

/** Lets a record of no particular kind wait for a user under a type code, and returns its key. */
export function putTurn({ db }: Office, yhm: string, lx: string): string {
  const record = { kind: '', sqr: yhm, riqi: '', state: '', filed: '', moved: '' }
  const { id } = db.insert(records).values(record).returning().get()
  db.insert(turns).values({ record: id, round: 0, station: '', lx, yhm, since: '' }).run()
  return id
}
