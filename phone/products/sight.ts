/*
 * Serves the phone's product screens with the text for an empty list, a server read by product
 * key, and the step to a page that takes the product's key and name.
 */
import * as Column from '../../wire/office/columns'
import type { ProductRef } from '../../wire/products/fields'
import { read } from '../app/backend'
import { wayTo } from '../app/offer'
import { openPage } from '../pages'

export const noProducts = `还没有产品，产品在${wayTo(Column.elementWriters)}中提交，通过终审后在此列出`

export const investorsOf = (pc: string) => read('wd/zhglx', 'tzzxxcxall', { pc })

/** Opens the product's folders in the archive. */
export const ckwj = ({ cpid, jbxx_cpmc }: ProductRef) =>
  openPage('pages/yy/wd-wjck2j', { ssggid: cpid, ssggmc: jbxx_cpmc })
