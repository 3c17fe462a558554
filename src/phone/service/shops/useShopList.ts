import { computed, reactive, shallowRef } from 'vue'
import { getPosition, permissions, type Position } from '@/kit/devices'
import { usePagedList } from '@/kit/lists'
import { onLoad } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { pathTo, type TreeNode } from '@/kit/views/tree'
import { findByName, getRegions } from '@/phone/ui/forms/regions'
import { queryShopList } from './api'

const DEFAULT_CITY = '北京城区'

/** A municipality such as Beijing has no city in its address. */
const cityNameOf = (fix?: Position): string => fix?.address?.city || fix?.address?.province || DEFAULT_CITY

/** The shops of the rider's city, or of the one that they pick. */
export function useShopList() {
  /** Province and city. */
  const located = shallowRef<TreeNode[]>()
  const picked = shallowRef<TreeNode[]>()
  const cityPath = computed(() => picked.value ?? located.value ?? [])
  let fix: Position | undefined

  async function locate(): Promise<void> {
    fix = await getPosition({ type: 'gcj02', geocode: true }).catch(() => undefined)
    const regions = await getRegions(2)
    located.value = pathTo(regions, findByName(regions, cityNameOf(fix)))
  }

  const list = usePagedList(async (pageNum, pageSize) => {
    if (!picked.value && !located.value) await locate()
    const cityId = cityPath.value[1]?.value
    return cityId ? queryShopList({ cityId, lat: fix?.latitude, lng: fix?.longitude, pageNum, pageSize }) : []
  })

  function pick(path: TreeNode[]): void {
    picked.value = path
    void list.restart()
  }

  function selectCurrentCity(): void {
    if (systemInfo().os === 'android') permissions.removeUserAuthorized('location')
    picked.value = located.value = undefined
    void list.restart()
  }

  onLoad(() => list.reload())

  return reactive({ list, cityPath, pick, selectCurrentCity })
}
