import type { Client } from './office'

const evening = { ksrq: '2026年03月07日 18:00', jsrq: '2026年03月07日 21:00' }

/** Files a leave request with a manager of the applicant. */
export function askForLeave(applicant: Client, manager: Pick<Client, 'yhm'>, qjsm = '搬家') {
  return applicant.call('rs/qjglx', 'qjtj', {
    ...{ sqr: applicant.key, ...evening, qjlx: '事假', qjts: 0, qjxs: 3, qjsm, bjfj: '' },
    ...{ splx: '0', splxmc: '->经理', spr: manager.yhm, zgspr: 0 },
  })
}

/** Files the applicant's own overtime with one of his managers. */
export function askForOvertime(applicant: Client, manager: Pick<Client, 'yhm'>) {
  return applicant.call('rs/jbglx', 'jbtj', {
    ...{ sqr: applicant.key, ...evening, xs: 3, sm: '季度报表', jbyhmstr: applicant.yhm, bjfj: '' },
    ...{ yglx: '部门员工', spr: manager.yhm, zgspr: 0 },
  })
}
