import type { DictionaryRow } from '../../wire/admin/catalogue'
import type { CertificateRow } from '../../wire/personal/profile'
import { chineseDate } from '../app/periods'

/** A kind of certificate in the form: whether the user holds it, and its date. */
export interface CertificateTick {
  zsid: string
  mc: string
  ticked: boolean
  riqi: string
}

export function ticksOf(kinds: DictionaryRow[], held: CertificateRow[]): CertificateTick[] {
  return kinds.map(({ ggid, mc }) => {
    const own = held.find(({ zsid }) => zsid === ggid)
    return { zsid: ggid, mc, ticked: !!own, riqi: own?.riqi ?? chineseDate() }
  })
}
