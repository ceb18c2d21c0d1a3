import type { ProductRef } from '../../wire/products/fields'
import { read } from '../app/backend'
import { openPage } from '../pages'

export const investorsOf = (pc: string) => read('wd/zhglx', 'tzzxxcxall', { pc })

/** Opens the product's folders in the archive. */
export const ckwj = ({ cpid, jbxx_cpmc }: ProductRef) =>
  openPage('pages/yy/wd-wjck2j', { ssggid: cpid, ssggmc: jbxx_cpmc })
