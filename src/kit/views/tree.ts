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

/** A whole path from the top to a leaf: as long as the wanted places exist, then the first of each list. */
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

/** Regions in one tree: a city's id begins like its province's with two digits, a district's like its city's with four. */
export function growTree([regions = [], ...below]: TreeNode[][], digits = 2): TreeNode[] {
  if (!below.length) return regions
  const children = new Map<string, TreeNode[]>()
  for (const child of growTree(below, digits + 2)) {
    const parent = child.value.slice(0, digits)
    children.set(parent, [...(children.get(parent) ?? []), child])
  }
  return regions.map((region) => ({ ...region, children: children.get(region.value.slice(0, digits)) }))
}
