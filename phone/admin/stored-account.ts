import { read } from '../app/backend'

/** An employee's account with all units in which he works, the main one first. Of one that is gone there is nothing. */
export async function readAccount(yhm: string) {
  const [accounts, others] = await Promise.all([
    read('xt/ygglx', 'ygyhmcx', { yhm }),
    read('xt/ygglx', 'ygfbmcx', { yhm }),
  ])
  return accounts.map((account) => ({ account, workplaces: [account, ...others] }))
}
