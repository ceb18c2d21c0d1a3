/*
 * Builds data folders as earlier releases left them, opens each as an `Office` and checks what
 * became of the rows. `earlierRelease` runs only the first migrations and inserts rows by plain
 * SQL that fits the tables of that time; the office then brings `office.db` up to date. Results
 * are read through `perform`, as a phone would get them, or straight from the tables. The client
 * that writes the old file is closed before an office opens it.
 */
import Sqlite from 'better-sqlite3'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import { migrate } from 'drizzle-orm/better-sqlite3/migrator'
import { cpSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, inject, test } from 'vitest'
import { contentsOf, openOffice } from '../../tests/office'
import { modules } from '../modules'
import { fillWork } from '../sample/at-work'
import { Office } from './office'
import { perform } from './perform'

/** A data folder as a release with so many migrations left it. */
function earlierRelease(migrations: number, rows: string): string {
  const folder = mkdtempSync(join(inject('dataFolders'), 'first-'))
  const migrationsFolder = join(folder, 'migrations')
  cpSync('server/migrations', migrationsFolder, { recursive: true })
  const journal = join(migrationsFolder, 'meta/_journal.json')
  // Drizzle's migrator runs what the journal names, so cutting its list is enough: with
  // `migrations` = 1 only the first entry stays, and the later SQL files lie unused. The folder is
  // a copy because this rewrites its journal.
  writeFileSync(
    journal,
    JSON.stringify({ entries: JSON.parse(readFileSync(journal, 'utf8')).entries.slice(0, migrations) }),
  )
  const client = new Sqlite(join(folder, 'office.db'))
  // The migrator notes in the database what it has run, so an office that opens this file goes on
  // with the migrations after these.
  migrate(drizzle(client), { migrationsFolder })
  client.exec(rows).close()
  return folder
}

test('an office of the first release keeps its requests, their turns and their pictures', async () => {
  // `span` holds two SQL values, start and end, and fills two columns wherever it is inserted.
  const [at, span] = [`'2026-03-02 09:00:00'`, `'2026年03月07日 18:00', '2026年03月07日 21:00'`]
  const folder = earlierRelease(
    1,
    `
    insert into users values (1, 'a', '', '甲', 'yg', null), (2, 'b', '', '乙', 'yg', null), (3, 'c', '', '丙', 'yg', null);
    insert into staff (yhm, xb) values (1, '女');
    insert into pictures values ('note.png', 'qjfj', '1', 1, ${at});
    insert into leave_requests values (1, 1, '2026-03', 'returned', '请改期', ${span}, '病假', '1', '0', '发烧', 'note.png');
    insert into overtime_requests values (1, 1, '2026-03', 'pending', '', ${span}, '3', '报表', '', '1', '甲');
    insert into turns values
      (1, 'qjsp', 1, 2, 1, 'returned', ${at}, ${at}), (2, 'qjxx', 1, 1, 1, null, ${at}, null),
      (3, 'jbsp', 1, 2, 1, 'passed', ${at}, ${at}), (4, 'jbsp', 1, 3, 2, null, ${at}, null)`,
  )
  const office = new Office(folder, modules)
  const list = (endpoint: string, czbz: string, yhm: string) =>
    perform(office, endpoint, { czbz, yhm, riqi: '2026-03' }, office.sessions.open(yhm, ''))

  // User 1 has one turn, number 2. Its outcome is null, so it is open, and its code isn't on the
  // approval tab.
  expect(office.counts.own('1')).toEqual([{ lx: 'qjxx', spcount: 1 }])
  expect(await list('rs/qjglx', 'yhmspthcx', '1')).toMatchObject([{ thyj: '请改期', bjfj: 'note.png', sprxm: '乙' }])
  expect(await list('rs/jbglx', 'sprwspcx', '3')).toMatchObject([{ jbsm: '报表', sp1zt: '已通过', sp2zt: '待审批' }])
  expect(office.db.$client.pragma('foreign_key_check')).toEqual([])
  // Rows deleted by a cascade leave no broken reference behind, so the staff row is counted as
  // well.
  expect(office.db.$client.prepare('select yhm from staff').all()).toHaveLength(1)
  office.close()
})

test('payments of an earlier office go to accounts that the head has passed, and count in a month that has come', async () => {
  const [passed, later] = [`'2026-03-02 09:00:00'`, `'2026-03-03 09:00:00'`]
  const costs = [
    // Branch company, station, and the account kept with the record
    [11, 'paymentApproval', null],
    [11, 'payment', 'A'],
    [11, 'payment', 'X'],
    [11, 'signBack', 'X'],
    [12, 'paymentApproval', null],
  ] as const
  const rows = costs.map(([branch, state, zh], index) => {
    // Records are numbered 1 to 5 in the order of `costs`, and the number is also their month. A
    // kept account fills three columns, so a missing one takes three nulls.
    const [id, account] = [index + 1, zh ? `'${zh}', '行', '名'` : 'null, null, null']
    return `
      insert into records values (${id}, 'cost', 1, '2026-03', '${state}', 1, '', ${passed}, ${passed});
      insert into cost_records values (${id}, ${branch}, '2026-0${id}', ${account});
      insert into turns (record, round, station, lx, yhm, outcome, since, done) values
        (${id}, 1, 'approval', 'fgscbxx', 2, 'passed', ${passed}, ${passed}), (${id}, 1, '${state}', '', 3, null, ${passed}, null);`
  })
  const folder = earlierRelease(
    3,
    `pragma foreign_keys = off;
    insert into users values (1, 'a', '', '甲', 'yg', null), (2, 'b', '', '乙', 'yg', null), (3, 'c', '', '丙', 'yg', null);
    insert into cost_branches values (11, 'A', '行', '名', 2, 3, 3, 1), (12, 'B', '行', '名', 2, 3, 3, 1);
    insert into operation_log (xm, cz, fields, rqsj) values ('丙', '修改成本分公司', '{"ggid":"12"}', ${later});
    ${rows.join('')}
    insert into records values (9, 'claim', 1, '2026-03', 'paid', 1, '', ${passed}, ${later});
    insert into claims values (9, '出差', '一级审批', 2, '现金', '2126-03-03');
    insert into turns (record, round, station, lx, yhm, outcome, since, done) values (9, 1, 'cashier', 'bxcnxx', 3, 'passed', ${passed}, ${later})`,
  )
  const office = new Office(folder, modules)
  const list = (endpoint: string, czbz: string, yhm: string) =>
    perform(office, endpoint, { czbz, yhm, riqi: '2026-03' }, office.sessions.open(yhm, ''))

  const recalled = { hq: '0', detour: expect.stringContaining('请核对收款账户') }
  // Record 1 kept no account and takes A from branch 11; record 2 already has A. Record 3 waits
  // for payment with X, which isn't the branch's account, so it gets A and is recalled. Record 4
  // is past payment and keeps X. Record 5 gets B but is recalled, as branch 12 was changed after
  // the approval.
  expect(await list('cw/cbglx', 'cbsphqcx', '2')).toMatchObject([
    { id: '5', zh: 'B', ...recalled },
    { id: '4', zh: 'X', sffk: '1' },
    { id: '3', zh: 'A', ...recalled },
    { id: '2', zh: 'A', hq: '1' },
    { id: '1', zh: 'A', hq: '1' },
  ])
  // The claim is stored with a date in 2126, but the cashier's turn was done on 2026-03-03, and
  // that day must be shown.
  expect(await list('cw/bxglx', 'cnyspcx', '3')).toMatchObject([{ fkrq: '2026-03-03' }])
  office.close()
})

test('an office of the third release, with work in every state, keeps every row as it was', async () => {
  const { office: atWork } = await openOffice()
  await fillWork(atWork)
  const folder = earlierRelease(3, '')
  const earlier = new Sqlite(join(folder, 'office.db'))
  // Tables are copied in the order the schema lists them, so a row can arrive before the one it
  // refers to.
  earlier.pragma('foreign_keys = off')
  earlier.prepare('attach ? as at_work').run(atWork.db.$client.name)
  const names = (query: string) => earlier.prepare<[], string>(query).pluck().all()
  // The pattern leaves out `__drizzle_migrations`: copying the newer office's list would make the
  // migrator skip what this file still needs.
  const tables = names(
    `select name from sqlite_schema where type = 'table' and name glob '[a-z]*' and name != 'sqlite_sequence'`,
  )
  const before: Record<string, unknown[]> = {}
  for (const table of tables) {
    // Naming the earlier table's columns keeps the copy right when the current table has more of
    // them or another order.
    const columns = names(`select '"' || name || '"' from pragma_table_info('${table}', 'main')`).join()
    earlier.exec(`insert into main.${table} (${columns}) select ${columns} from at_work.${table}`)
    before[table] = earlier.prepare(`select * from main.${table}`).all()
  }
  earlier.close()

  const office = new Office(folder, modules)
  expect(before.turns.length).toBeGreaterThan(100)
  // `toMatchObject` allows added tables and columns, but each array of rows must keep its length
  // and order.
  expect(contentsOf(office)).toMatchObject(before)
  expect(office.db.$client.pragma('foreign_key_check')).toEqual([])
  office.close()
})

test('the log of an earlier office tells since when its founder is there, and who made which account', () => {
  const folder = earlierRelease(
    3,
    `insert into users values (1, 'a', '', '甲', 'yg', null), (2, 'b', '', '乙', 'yg', null), (3, 'c', '', '丙', 'yg', null);
    insert into staff (yhm, xb) values (1, '男'), (2, '女'), (3, '女');
    insert into operation_log (yhm, xm, cz, fields, rqsj) values
      (1, '系统', '建立集团和管理员', '{}', '2026-03-02 09:00:00'),
      (2, '乙', '新增员工', '{"yhm":"3"}', '2026-03-03 09:00:00'),
      (2, '乙', '修改员工', '{"yhm":"1"}', '2026-03-03 09:00:00'),
      (2, '乙', '新增员工', '{"yhm":"4"}', '2026-03-03 09:00:00'),
      (5, '已删除', '新增员工', '{"yhm":"2"}', '2026-03-03 09:00:00')`,
  )
  const office = new Office(folder, modules)
  // Only the founder's date can be told from the log. Of the other entries one counts: user 2 made
  // user 3. The second is a change, the third names an account 4 that doesn't exist, and the last
  // has a maker, 5, who is gone.
  expect(contentsOf(office)).toMatchObject({
    staff: [{ rzsj: '2026年03月02日' }, { rzsj: '' }, { rzsj: '' }],
    account_makers: [{ yhm: 3, maker: 2 }],
  })
  office.close()
})
