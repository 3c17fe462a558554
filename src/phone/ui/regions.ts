import { asText } from '@/kit/data'
import { getLanguage, t } from '@/kit/text'
import { growTree, pathTo, type TreeNode } from '@/kit/views/tree'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'

/** 1: provinces alone, 2: down to the cities, 3: down to the districts. */
export type RegionLevel = 1 | 2 | 3

const readRegions = rowsOf(({ id, name }): TreeNode => ({ text: asText(name), value: asText(id) }))

const answers = new Map<string, Promise<TreeNode[][]>>()

/** The lists are long and rarely change, so they are cached per language. */
function getLists(): Promise<TreeNode[][]> {
  const language = getLanguage()
  const known = answers.get(language)
  if (known) return known
  const asked = askForLists()
  answers.set(language, asked)
  asked.catch(() => answers.delete(language))
  return asked
}

async function askForLists(): Promise<TreeNode[][]> {
  const lists = await Promise.all([
    ask('GET', BaseUrl.getProvinceList).then(readRegions),
    ask('POST_FORM', BaseUrl.getCityList).then(readRegions),
    ask('POST_FORM', BaseUrl.getDistrictList).then(readRegions),
  ])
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
