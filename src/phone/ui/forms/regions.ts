import { getLanguage, t } from '@/kit/text'
import { growTree, pathTo, type TreeNode } from '@/kit/views/tree'
import { getRegionLists } from '../api'

/** 1: provinces alone, 2: down to the cities, 3: down to the districts. */
export type RegionLevel = 1 | 2 | 3

const cache = new Map<string, Promise<TreeNode[][]>>()

/** The lists are long and rarely change, so they are cached per language. */
function getLists(): Promise<TreeNode[][]> {
  const language = getLanguage()
  const cached = cache.get(language)
  if (cached) return cached
  const loading = loadLists()
  cache.set(language, loading)
  loading.catch(() => cache.delete(language))
  return loading
}

async function loadLists(): Promise<TreeNode[][]> {
  const lists = await getRegionLists()
  if (lists.some((list) => !list.length)) throw new Error(t('app.appTip88'))
  return lists
}

/** Rejects when any of the lists fails to load. */
export async function getRegions(level: RegionLevel = 3): Promise<TreeNode[]> {
  return growTree((await getLists()).slice(0, level))
}

/** Finds the leaf for a name, preferring a city to a district. A province gives its first city. */
export function findByName(tree: TreeNode[], name: string): string {
  const cities = tree.flatMap(({ children = [] }) => children)
  const districts = cities.flatMap(({ children = [] }) => children)
  const named = [...cities, ...districts].find(({ text }) => text === name)
  const province = districts.length ? undefined : tree.find(({ text }) => text === name)
  return named?.value ?? province?.children?.[0]?.value ?? ''
}

/** Follows the ids down from the province and returns the deepest one that exists there. */
export function lastWithin(tree: TreeNode[], ids: string[]): string {
  const isPath = (id: string, place: number) =>
    pathTo(tree, id).every(({ value }, step) => value === ids[step]) && pathTo(tree, id).length === place + 1
  return ids.findLast(isPath) ?? ''
}
