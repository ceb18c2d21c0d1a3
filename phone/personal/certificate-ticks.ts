import type { DictionaryRow } from '../../wire/admin/catalogue'
import type { CertificateRow } from '../../wire/personal/profile'
import { today } from '../app/periods'

/** A kind of certificate in the form: whether the user holds it, and its date. */
export interface CertificateTick {
  zsid: string
  mc: string
  ticked: boolean
  riqi: string
}

/** Where the wheels of a certificate's or a licence's date end */
export const lastYear = 2130

export function ticksOf(kinds: DictionaryRow[], held: CertificateRow[]): CertificateTick[] {
  const [year, month, day] = today().split('-')
  return kinds.map(({ ggid, mc }) => {
    const own = held.find(({ zsid }) => zsid === ggid)
    return { zsid: ggid, mc, ticked: !!own, riqi: own?.riqi ?? `${year}年${month}月${day}日` }
  })
}
