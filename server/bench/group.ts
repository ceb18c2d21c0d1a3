/*
 * Builds the large group that the measurements run against: one top unit, 20 companies below it,
 * 280 departments below those, and as many employees as asked for. Each row is derived from an
 * index, so a caller can work out an employee's number, sign-in name or unit without asking the
 * database. fillGroup writes it all in one transaction, units before the posts and people that
 * name them, through inserterFor, which also serves the fillers of other tables.
 */
import { sql } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { unitManagers } from '../families/people/approvers.schema'
import { columnAdministrators } from '../families/people/columns.schema'
import { staff } from '../families/people/staff.schema'
import { groupUnit } from '../families/people/units'
import { posts, staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Office } from '../office/office'
import { hashPassword } from '../office/passwords'
import { allColumns } from '../office/rights'
import { columnRights, users } from '../office/schema'
import { detailsOf } from '../sample/details'

export const password = 'muhe2026'

const companies = Array.from({ length: 20 }, (_, index) => ({
  bmid: String(1001 + index),
  bmmc: `沐禾第${index + 1}实业有限公司`,
  bmlx: '集团下公司' as const,
  sjid: groupUnit.bmid as string,
}))

/**
 * The departments go round the companies: indexes 0 to 19 give each company its 业务1部, and index 20
 * is back at company 1001 with 业务2部. That makes 14 for each company.
 */
export const departments = Array.from({ length: 280 }, (_, index) => ({
  bmid: String(2001 + index),
  bmmc: `业务${Math.floor(index / companies.length) + 1}部`,
  bmlx: '公司下部门' as const,
  sjid: companies[index % companies.length].bmid,
}))

/** The employee at a place in the group. The first ones manage a department each; the very first holds every column. */
export const employeeAt = (index: number) => ({
  yhm: String(10_001 + index),
  dlm: `yg${index}`,
  xm: ['王李张刘陈杨黄赵吴周', '伟芳娜敏静强磊洋艳勇', '华明军平红玲飞鹏宇婷']
    .map((signs, place) => signs[Math.floor(index / 10 ** place) % 10])
    .join(''),
  yhlx: 'yg' as const,
})

/** Fills an empty office with a large group: its employees in 300 units, every tenth with a second post. */
export async function fillGroup(office: Office, size = 5000) {
  // One hash serves everybody, as they share the password. It is awaited before the transaction,
  // whose callback is synchronous and cannot wait.
  const mm = await hashPassword(password)
  const people = Array.from({ length: size }, (_, index) => employeeAt(index))
  const placeAt = (yhm: string, index: number, main: boolean) => {
    // Employee 280 is in department 0 again. A department has a single post that bears its number,
    // so bmid serves as gwid too.
    const { bmid } = departments[index % departments.length]
    return { yhm, bmid, gwid: bmid, main }
  }
  office.db.transaction(() => {
    const insert = inserterFor(office.db)
    office.db.insert(units).values(groupUnit).run()
    insert(units, [...companies, ...departments])
    insert(
      posts,
      departments.map(({ bmid }) => ({ gwid: bmid, bmid, gwmc: '业务经理' })),
    )
    insert(
      users,
      people.map((person) => ({ ...person, mm })),
    )
    insert(
      staff,
      people.map(({ yhm, dlm }, index) => {
        const xb = index % 2 ? ('男' as const) : ('女' as const)
        return { yhm, xb, ygsx: index, ...detailsOf(dlm, xb, index) }
      }),
    )
    insert(
      staffUnits,
      people.map(({ yhm }, index) => placeAt(yhm, index, true)),
    )
    // Indexes 0, 10, 20 … get a second post in the department after their main one, so the two
    // never coincide: employee 10 is in 2011 and in 2012.
    insert(
      staffUnits,
      people.flatMap(({ yhm }, index) => (index % 10 ? [] : placeAt(yhm, index + 1, false))),
    )
    // Needs a size of at least 280, since each department takes the employee of its own index, who
    // also has his main post there.
    insert(
      unitManagers,
      departments.map(({ bmid }, index) => ({ bmid, yhm: people[index].yhm })),
    )
    for (const table of [columnRights, columnAdministrators]) {
      insert(
        table,
        allColumns.map((lmid) => ({ yhm: people[0].yhm, lmid })),
      )
    }
  })
}

/** Inserts rows that all have the same columns, much faster than one statement for all would. */
export function inserterFor(db: Database) {
  return <T extends SQLiteTable>(table: T, rows: T['$inferInsert'][]) => {
    // The first row decides the columns, so the list must not be empty, and a key that only later
    // rows have would not be inserted.
    const values = Object.fromEntries(Object.keys(rows[0]).map((name) => [name, sql.placeholder(name)]))
    const statement = db
      .insert(table)
      .values(values as T['$inferInsert'])
      .prepare()
    for (const row of rows) statement.run(row)
  }
}
