/*
 * Keeps the tree of units: lists the units below one, adds, renames and deletes them, and serves
 * the charts drawn from them. Each unit points to its parent through sjid, and the group at the
 * top can't be deleted. Keys come from freshKey and go through deleteForGood, so that a deleted
 * unit's key isn't given to a later one. The charts themselves are built elsewhere and only chosen
 * here by right.
 */
import { and, asc, eq, sql } from 'drizzle-orm'
import type { UnitKind, unitTree } from '../../wire/admin/units'
import * as Column from '../../wire/office/columns'
import { deleteForGood, freshKey } from '../families/catalogues/keys'
import { supervisedUnits, unitManagers } from '../families/people/approvers.schema'
import { existingUnits, groupUnit, lowestUnits } from '../families/people/units'
import { posts, units } from '../families/people/units.schema'
import type { Answered } from '../office/operations'
import { refuse, unlessTaken } from '../office/refusals'
import { staffChart, unitChart, unitNodes } from './charts'
import { unitsWithDuties } from './posts'

const keeper = { column: Column.unitSettings }

export const unitAnswers: Answered<typeof unitTree> = {
  sjbmcxuni: {
    may: keeper,
    // The count takes direct sub-units only. The outer row needs its table name, since a bare bmid
    // inside the subquery would mean the row of below.
    read: ({ id }, { db }) =>
      db
        .select({
          bmid: units.bmid,
          bmmc: units.bmmc,
          bmsx: units.bmsx,
          // Only the group is of another kind, and it is below no unit.
          bmlx: sql<UnitKind>`${units.bmlx}`,
          xjbmidcount: sql<number>`(select count(*) from ${units} below where below.sjid = ${units}.bmid)`,
        })
        .from(units)
        .where(eq(units.sjid, id))
        .orderBy(asc(units.bmsx), asc(units.bmid))
        .all(),
  },
  addupdateuni: {
    may: keeper,
    log: '添加或修改部门',
    // With a bmid this changes a unit, without one it adds. The parent is part of the condition
    // for a change, so a unit can't be moved: another sjid matches no row and is refused.
    write({ mc, sx, sjid, bmid, bmlx }, { db }) {
      const values = { bmmc: mc.trim(), bmsx: Number(sx), bmlx }
      if (bmid) {
        const changing = db
          .update(units)
          .set(values)
          .where(and(eq(units.bmid, bmid), eq(units.sjid, sjid)))
        return unlessTaken(() => changing.run()).changes ? 'cg' : refuse()
      }
      // Called for its refusal alone: a parent that doesn't exist stops the adding before a key is
      // drawn.
      existingUnits(db, sjid)
      const key = freshKey(db, units.bmid)
      unlessTaken(() =>
        db
          .insert(units)
          .values({ ...values, bmid: key, sjid })
          .run(),
      )
      return key
    },
  },
  delete: {
    may: keeper,
    log: '删除部门',
    write({ bmid }, { db }) {
      if (bmid === groupUnit.bmid) refuse('sy')
      // Its sub-units, its staff and the records that name it keep a unit. What only describes it goes with it.
      for (const { gwid } of db.select().from(posts).where(eq(posts.bmid, bmid)).all()) {
        // One by one, since deleteForGood takes a single key.
        deleteForGood(db, posts.gwid, gwid)
      }
      db.delete(unitManagers).where(eq(unitManagers.bmid, bmid)).run()
      db.delete(supervisedUnits).where(eq(supervisedUnits.bmid, bmid)).run()
      // Comes last, after the rows that only describe the unit. A sub-unit or an employee still
      // attached makes the deletion fail with 'sy'.
      deleteForGood(db, units.bmid, bmid)
      return 'cg'
    },
  },
  lastbmcx: {
    may: {
      column: [Column.administrators, Column.unitAdministrators, Column.supervisionSettings, Column.staffKeepers],
    },
    // No third argument here, so the search covers the whole group, whereas lastbmcxyhm limits it
    // to the caller's units.
    read: ({ gjz }, { db }) => lowestUnits(db, gjz),
  },
  bmtree: { may: keeper, read: ({ id }, { db }) => [unitNodes(db).get(id) ?? []].flat() },
  bmtreegjz: { may: { column: Column.postSettings }, read: (_, { db }) => unitChart(db) },
  bmtreegjzgw: { may: 'signed-in', read: (_, { db }) => unitChart(db) },
  bmtreegjzyg: { may: 'staff', read: (_, { db }) => staffChart(db) },
  bmtreegjzgwzz: { may: { column: Column.dutyWriters }, read: (_, call) => unitChart(call.db, unitsWithDuties(call)) },
}
