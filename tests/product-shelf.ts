import { withSecrets } from '../server/families/products/products'
import { investors, products } from '../server/families/products/schema'
import type { Office } from '../server/office/office'
import type { InvestorKey } from '../wire/products/fields'

type Product = Partial<typeof products.$inferInsert> & { investors?: Partial<Record<InvestorKey, string>>[] }

let lastKey = 9000

/** Gives the office a product without its way through the reviews, all of which it has passed unless told. */
export function shelve(office: Office, { investors: its = [], ...values }: Product): string {
  const cpid = String(++lastKey)
  const sealed = withSecrets(values, (secret) => office.secrets.seal(secret))
  office.db
    .insert(products)
    .values({ cpid, stagesPassed: 3, filed: '2025-11-03 09:00:00', ...sealed })
    .run()
  for (const investor of its)
    office.db
      .insert(investors)
      .values({ cpid, ...investor })
      .run()
  return cpid
}
