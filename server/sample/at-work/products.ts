import { eachOf, investorKeys, productKeys } from '../../../wire/products/fields'
import { withSecrets } from '../../families/products/products'
import { investors, products } from '../../families/products/schema'
import { timestamp } from '../../office/time'
import { investorsOf, recordOf } from './product-records'
import type { Work } from './workplace'

const passed = { 沐禾稳健一号: 3, 沐禾成长精选二号: 3, 沐禾量化对冲三号: 3, 沐禾固收增强五号: 2, 沐禾新能源主题六号: 1 }

export const productRecords: Work = async ({ office }) => {
  for (const [index, [name, stagesPassed]] of Object.entries(passed).entries()) {
    const cpid = String(index + 1)
    const record = recordOf(name, index)
    const stageOf = (key: string) => (key.startsWith('zhqr') ? 3 : key.includes('ht') && !key.includes('xx') ? 2 : 1)
    const values = eachOf(productKeys, (key) => (stageOf(key) <= stagesPassed ? record[key] : ''))
    withSecrets(values, (secret) => office.secrets.seal(secret))
    office.db
      .insert(products)
      .values({ cpid, stagesPassed, filed: timestamp(), ...values })
      .run()
    for (const investor of stagesPassed > 1 ? investorsOf(index) : []) {
      office.db
        .insert(investors)
        .values({ cpid, ...eachOf(investorKeys, (key) => investor[key]) })
        .run()
    }
  }
}
