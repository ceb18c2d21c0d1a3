/*
 * Fills an office with 1,000 products that have gone through all sections, then times the lists
 * that different people read of them. The group's staff comes first, and the product rows, their
 * investors, runs, access requests and rights follow in one transaction. Two orders hold it
 * together: an index into `all` picks the same product for each table, and a place in the group
 * picks the same person for turns, rights and the phone that later asks. A list therefore finds
 * rows only because its reader was given the matching turns or rights here.
 */
import * as Column from '../../wire/office/columns'
import { contents } from '../../wire/products/access'
import { eachOf, type ProductKey, sections } from '../../wire/products/fields'
import { stages } from '../../wire/products/stages'
import { withSecrets } from '../families/products/products'
import { investors, productRuns, products as productTable } from '../families/products/schema'
import { accessKind } from '../families/products/sight'
import { accessRequests, viewingRights } from '../families/products/sight.schema'
import { productFolders } from '../libraries/schema'
import type { Office } from '../office/office'
import { columnRights, records, turns } from '../office/schema'
import { timestamp, today } from '../office/time'
import { runs } from '../products/runs'
import { investorsOf, recordOf } from '../sample/at-work/product-records'
import { timeLists } from './floor'
import { employeeAt, fillGroup, inserterFor } from './group'
import { openBench, type Question } from './harness'

const productCount = 1000
const investorCount = 50

/** The hardest case: all products are of this year, and the same few people see to them. Their places in the group: */
const [query, writer, first, final, reader] = [0, 1, 2, 3, 4]
export { reader as productReader }
const idAt = (place: number) => employeeAt(place).yhm

export async function fillProducts(office: Office) {
  await fillGroup(office)
  const now = timestamp()
  // Numbers the products "1" to "1000", so the list that asks for `pc` 500 reads the one at index
  // 499. Secrets are sealed here once, and both the product row and its run rows reuse the sealed
  // values.
  const all = Array.from({ length: productCount }, (_, index) => ({
    cpid: String(index + 1),
    ...withSecrets(recordOf(`沐禾第${index + 1}号私募证券投资基金`, index), (secret) => office.secrets.seal(secret)),
  }))
  const insert = inserterFor(office.db)

  // Shared by all calls of `passed`, since all kinds of records go into one table: the first
  // section takes keys 1 to 1000, the second 1001 to 2000, and so on.
  let lastKey = 0
  /** Files a record for each product, which has passed the stations, and returns the keys. */
  function passed(kind: string, applicant: number, way: [station: string, lx: string, place: number][]) {
    // One key per product in the order of `all`. Callers depend on this when they pair
    // `keys[index]` with the product at that index.
    const keys = all.map(() => String(++lastKey))
    const record = { kind, sqr: idAt(applicant), riqi: now.slice(0, 7), state: 'passed', filed: now, moved: now }
    const turn = { round: 0, since: now, done: now, outcome: 'passed' as const }
    insert(
      records,
      keys.map((id) => ({ id, ...record })),
    )
    // Each record gets one finished turn for each station of its way, so 1,000 records with two
    // stations make 2,000 turns.
    insert(
      turns,
      keys.flatMap((id) => way.map(([station, lx, place]) => ({ record: id, station, lx, yhm: idAt(place), ...turn }))),
    )
    return keys
  }

  office.db.transaction(() => {
    insert(
      productTable,
      all.map((product) => ({ ...product, stagesPassed: sections.length, filed: now })),
    )
    // Adds 50,000 rows from one template per product. Names step by 17 employees and amounts by
    // 10: the third investor of the first product is employee 34 with 120, the last one employee
    // 833 with 590.
    insert(
      investors,
      all.flatMap(({ cpid }, index) =>
        Array.from({ length: investorCount }, (_, place) => ({
          ...investorsOf(index)[0],
          cpid,
          tzzmc: employeeAt(index + 17 * place).xm,
          tzje: String(100 + 10 * place),
        })),
      ),
    )
    for (const section of sections) {
      const { kind, stations } = runs[section].road
      const keys = passed(kind, writer, [
        ['first', stations.first.lx!, first],
        ['final', stations.final.lx!, final],
      ])
      // A run keeps only the fields entered in its section, copied from the product so that the
      // two agree.
      const entered: readonly ProductKey[] = stages[section].entered
      insert(
        productRuns,
        all.map((product, index) => ({
          id: keys[index],
          cpid: product.cpid,
          ...eachOf(entered, (key) => product[key]),
        })),
      )
    }
    // Spans the time of the run, from midnight today to 2100.
    const hours = { ksrq: `${today()} 00:00`, jsrq: '2100-01-01 00:00' }
    insert(
      accessRequests,
      passed(accessKind, reader, [['approver', 'wdsqsp', first]]).map((id, index) => ({
        id,
        cpid: all[index].cpid,
        nr: contents[index % contents.length],
        ...hours,
      })),
    )
    // Here `lmid` holds a product's id, not a column as in the column rights below. Places 4 to 23
    // each get all products, which makes 20,000 rows.
    insert(
      viewingRights,
      all.flatMap(({ cpid }) => Array.from({ length: 20 }, (_, place) => ({ lmid: cpid, yhm: idAt(reader + place) }))),
    )
    insert(columnRights, [
      { yhm: idAt(reader), lmid: String(Column.productSummary) },
      { yhm: idAt(first), lmid: String(Column.contractApprovers) },
      { yhm: idAt(final), lmid: String(Column.accountReviewers) },
    ])
    insert(
      productFolders,
      all.map(({ cpid }, sx) => ({ ggid: cpid, sx })),
    )
    insert(
      columnRights,
      [Column.elementWriters, Column.contractWriters, Column.accountWriters].map((lmid) => ({
        yhm: idAt(writer),
        lmid: String(lmid),
      })),
    )
  })
}

/** The lists of products, for those who write, review, read and search them. */
export async function products() {
  const bench = await openBench(fillProducts)
  // `place` chooses both the phone and the `yhm`, so the two have to be in the same order.
  // `fields` is spread last, which lets `month` replace the year in `riqi`.
  const list =
    (place: number, endpoint: string, czbz: string, fields = {}): Question =>
    () => [bench.phones[place], `wd/${endpoint}`, { czbz, yhm: idAt(place), riqi: today().slice(0, 4), ...fields }]
  const month = { riqi: today().slice(0, 7) }

  await timeLists(`${productCount} products with ${investorCount} investors each`, bench, {
    'the writer’s passed elements': list(writer, 'cpglx', 'yhmsptgcxwrqall'),
    'his passed accounts': list(writer, 'zhglx', 'yhmsptgcxwrqall'),
    'the first approver’s passed contracts': list(first, 'htglx', 'spr1zstgcx'),
    'the final reviewer’s passed accounts': list(final, 'zhglx', 'spr2sptgcx'),
    'passed requests for access': list(reader, 'cpglx', 'sqyhmsptgcx', month),
    'the granted products': list(reader, 'cpglx', 'sptgwdrqcx'),
    'the summary': list(reader, 'zhglx', 'sptgwdcx'),
    'one product’s investors': list(reader, 'zhglx', 'tzzxxcxall', { pc: '500' }),
    'products with the numbers of their holders': list(query, 'cpglx', 'getallcpmc'),
    'the query without conditions': list(query, 'zhglx', 'sptgwdcxzhxx'),
    'by scope and duration': list(query, 'zhglx', 'sptgwdcxjbxx', { cxtzxx_tzfw: '期货', cxjbxx_cxqx1: '10' }),
    'by fee and funds': list(query, 'zhglx', 'sptgwdcxfyxx', { cxfyxx_glfl: '1.5', cxcpht_zzjl2: '5000' }),
    'by an investor and his amount': list(query, 'zhglx', 'sptgwdcxdsfxx', { cxtzzmc: '王伟', cxtzje1: '300' }),
    'the settlement days': list(query, 'cpglx', 'qsrbdcx'),
    'the open days': list(query, 'wjglx', 'getkfr'),
  })
}
