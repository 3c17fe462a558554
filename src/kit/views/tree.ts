export interface TreeNode {
  text: string
  value: string
  children?: TreeNode[]
}

/** The nodes from the top down to the one with this value; empty when there is none. */
export function pathTo(tree: TreeNode[], value: string): TreeNode[] {
  for (const node of tree) {
    if (node.value === value) return [node]
    const rest = pathTo(node.children ?? [], value)
    if (rest.length) return [node, ...rest]
  }
  return []
}

/** The path from the root to a leaf by child indexes; a missing index falls back to the first child. */
export function pathAlong(tree: TreeNode[], places: number[]): { lists: TreeNode[][]; path: TreeNode[] } {
  const lists: TreeNode[][] = []
  const path: TreeNode[] = []
  let list: TreeNode[] | undefined = tree
  while (list?.length) {
    const node: TreeNode | undefined = list[places[lists.length] ?? 0] ?? list[0]
    lists.push(list)
    if (node) path.push(node)
    list = node?.children
  }
  return { lists, path }
}

/** Nests lists of regions by id prefix: a city shares two digits with its province, a district four with its city. */
export function growTree([regions = [], ...below]: TreeNode[][], digits = 2): TreeNode[] {
  if (!below.length) return regions
  const children = new Map<string, TreeNode[]>()
  for (const child of growTree(below, digits + 2)) {
    const parent = child.value.slice(0, digits)
    children.set(parent, [...(children.get(parent) ?? []), child])
  }
  return regions.map((region) => ({ ...region, children: children.get(region.value.slice(0, digits)) }))
}
