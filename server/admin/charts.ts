import { asc, eq } from 'drizzle-orm'
import type { TreeNode } from '../../wire/admin/organisation'
import type { Chart } from '../../wire/admin/units'
import { staff } from '../families/people/staff.schema'
import { groupUnit, unitsInOrder } from '../families/people/units'
import { staffUnits } from '../families/people/units.schema'
import type { Database } from '../office/database'
import { present } from '../office/people'
import { users } from '../office/schema'

/** Every unit by its key, as a node with its sub-units below it. */
export function unitNodes(db: Database): Map<string, Required<TreeNode>> {
  const nodes = new Map<string, Required<TreeNode>>()
  for (const { bmid, bmmc, sjid } of unitsInOrder(db)) {
    const node = { lx: 'bm', id: bmid, name: bmmc, children: [] }
    nodes.set(bmid, node)
    if (sjid) nodes.get(sjid)!.children.push(node)
  }
  return nodes
}

const chartOf = (group: Required<TreeNode>): Chart => (group.children.length ? [group] : 'no')

/** The units of the group: all of them, or the wanted ones with those above them. */
export function unitChart(db: Database, wanted?: Set<string>): Chart {
  const group = unitNodes(db).get(groupUnit.bmid)!
  const kept = (nodes: TreeNode[] = []): TreeNode[] =>
    nodes
      .map((node) => ({ ...node, children: kept(node.children) }))
      .filter(({ id, children }) => children.length || !wanted || wanted.has(id))
  return chartOf({ ...group, children: kept(group.children) })
}

/** All units, each with its present employees after its sub-units. */
export function staffChart(db: Database): Chart {
  const nodes = unitNodes(db)
  const members = db
    .select({ bmid: staffUnits.bmid, yhm: users.yhm, xm: users.xm })
    .from(staffUnits)
    .innerJoin(staff, eq(staff.yhm, staffUnits.yhm))
    .innerJoin(users, eq(users.yhm, staffUnits.yhm))
    .where(present())
    .orderBy(asc(staff.ygsxbm), asc(staff.ygsx), asc(users.yhm))
    .all()
  // Who works in several units is a node in each, and no two nodes have the same id: "yh", then "z1", "z2" …
  const appearances = new Map<string, number>()
  for (const { bmid, yhm, xm } of members) {
    const before = appearances.get(yhm) ?? 0
    appearances.set(yhm, before + 1)
    const mark = before ? `z${String.fromCharCode('0'.charCodeAt(0) + before)}` : 'yh'
    nodes.get(bmid)!.children.push({ lx: 'yh', id: mark + yhm, name: xm })
  }
  return chartOf(nodes.get(groupUnit.bmid)!)
}
