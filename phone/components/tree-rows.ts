import type { TreeNode } from '../../wire/admin/organisation'

/** A node of the tree as a row of the list. */
export interface TreeRow {
  lx: string
  id: string
  name: string
  /** Keys of the nodes above it, from the root down */
  parentId: string[]
  /** Depth; 0 for a root */
  rank: number
  show: boolean
  /** The branch is open. */
  showChild: boolean
  /** Nothing is below it. */
  lastRank: boolean
}

/** All rows, each followed by those below it. The roots stay hidden; their children show, closed. */
export function treeRows(nodes: TreeNode[], parentId: string[] = []): TreeRow[] {
  const rank = parentId.length
  return nodes.flatMap(({ lx, id, name, children }) => {
    const below = children?.length ? treeRows(children, [...parentId, id]) : []
    return [{ lx, id, name, parentId, rank, show: rank === 1, showChild: false, lastRank: !below.length }, ...below]
  })
}

/** Opens a branch, so that its children show, or closes it with all branches below it. */
export function toggleBranch(rows: TreeRow[], branch: TreeRow): TreeRow[] {
  const opens = !branch.showChild
  return rows.map((row) => {
    if (row === branch) return { ...row, showChild: opens }
    if (opens) return row.parentId.at(-1) === branch.id ? { ...row, show: true } : row
    return row.parentId.includes(branch.id) ? { ...row, show: false, showChild: false } : row
  })
}
