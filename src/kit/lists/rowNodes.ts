import { Comment, Fragment, isVNode, type VNode } from 'vue'

export interface RowNode {
  key: string
  node: VNode
}

/** The virtualizer renders a row again when its record is new, so a node that `v-memo` reuses keeps its record. */
const known = new WeakMap<VNode, RowNode>()

/**
 * The rows of a slot, one by one, however its loops are nested. A row that moved on to the next page between
 * two requests comes twice: only the first is kept.
 */
export function rowNodes(nodes: VNode[] = []): RowNode[] {
  const rows = new Map<string, RowNode>()
  for (const row of flatten(nodes, '')) {
    if (!rows.has(row.key)) rows.set(row.key, row)
  }
  return [...rows.values()]
}

function flatten(nodes: unknown[], path: string): RowNode[] {
  return nodes.flatMap((node, index) => {
    if (!isVNode(node) || node.type === Comment) return []
    // Records without an id would all pass for one row.
    const key = `${path}/${String(node.key || `#${index}`)}`
    return node.type === Fragment && Array.isArray(node.children)
      ? flatten(node.children, key)
      : [rowOf(node, key)]
  })
}

function rowOf(node: VNode, key: string): RowNode {
  const before = known.get(node)
  const row = before?.key === key ? before : { key, node }
  known.set(node, row)
  return row
}
