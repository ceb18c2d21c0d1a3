import type { Database } from '../office/database'
import { sealCategories } from '../requests/seals.schema'
import { cars, drivers } from '../requests/vehicles.schema'

const seals = ['公章', '合同专用章', '财务专用章', '法人章']

const fleet: Omit<typeof cars.$inferInsert, 'ggid' | 'sx'>[] = [
  { mc: '别克GL8 浙A·6M218', sm: '七座商务车#123000#接待客户优先' },
  { mc: '帕萨特 浙A·3H507', sm: '五座轿车#123000#每周三限行' },
  { mc: '比亚迪汉 浙A·D80126' },
  { mc: '考斯特 浙A·9K330', sm: '十九座中巴#123000#正在大修', zt: '停用' },
]

/** The categories of seals, the cars, and these people as their drivers. */
export function addSealsAndVehicles(db: Database, people: { yhm: string }[]) {
  db.insert(sealCategories)
    .values(seals.map((mc, index) => ({ mc, sx: index + 1 })))
    .run()
  db.insert(cars)
    .values(fleet.map((car, index) => ({ ...car, sx: index + 1 })))
    .run()
  db.insert(drivers)
    .values(people.map(({ yhm }, sx) => ({ yhm, sx })))
    .run()
}
