import { loadPart } from '@/kit/loadPart'
import { growTree, type TreeNode } from '@/kit/views/tree'

/** Provinces with their cities and districts. */
export async function loadRegions(): Promise<TreeNode[]> {
  const { areaList } = await loadPart(() => import('@vant/area-data'))
  const lists = [areaList.province_list, areaList.city_list, areaList.county_list]
  return growTree(lists.map((list) => Object.entries(list).map(([value, text]) => ({ value, text }))))
}

/** Finds a district by three names or three indexes: province, city, district. */
export function findRegion(regions: TreeNode[], way: readonly (string | number)[]): string {
  let list = regions
  let value = ''
  for (const step of way) {
    const node = typeof step === 'number' ? list[step] : list.find(({ text }) => text === step)
    value = node?.value ?? ''
    list = node?.children ?? []
  }
  return value
}
