import { computed, reactive, shallowRef } from 'vue'
import { getPosition, permissions, type Position } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { usePagedList } from '@/kit/lists'
import { onLoad } from '@/kit/pages'
import { useLatest } from '@/kit/state'
import { systemInfo } from '@/kit/system'
import { pathTo, type TreeNode } from '@/kit/views/tree'
import { findByName, getRegions } from '@/phone/ui/forms/regions'
import { onLocationAllowed } from '@/phone/ui/places/onLocationAllowed'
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
  /** The rider tapped for it, and so hears why it fails. */
  let isAskedFor = false
  const latest = useLatest()

  async function locate(): Promise<void> {
    const isLatest = latest.start()
    const found = await getPosition({ type: 'gcj02', geocode: true }).catch((reason: unknown) => {
      if (isAskedFor && isLatest()) toast(failureText(reason))
    })
    const regions = await getRegions(2)
    // The rider may have tapped for their position while the phone still looked for it.
    if (!isLatest()) return
    fix = found ?? undefined
    located.value = pathTo(regions, findByName(regions, cityNameOf(fix)))
  }

  const list = usePagedList(async (pageNum, pageSize) => {
    // Without a network or the permission the rider's city was unknown; it may be found by now.
    const isUncertain = pageNum === 1 && !fix?.address
    if (!picked.value && (!located.value || isUncertain)) await locate()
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
    isAskedFor = true
    void list.restart()
  }

  onLoad(() => list.reload())
  onLocationAllowed(() => Boolean(located.value) && !picked.value && !fix, list.reload)

  return reactive({ list, cityPath, pick, selectCurrentCity })
}
