/*
 * Loads the dealers together with the rider's position, then narrows them to one province on the
 * phone. The load sets `locatedName`; that or the picked node decides `province`, and `shown`
 * follows from it. Picking a province therefore sends no new request.
 */
import { computed, reactive, shallowRef } from 'vue'
import { getPosition } from '@/kit/devices'
import { onReady } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import type { TreeNode } from '@/kit/views/tree'
import { getRegions } from '@/phone/ui/forms/regions'
import { onLocationAllowed } from '@/phone/ui/places/onLocationAllowed'
import { preSaleShopList } from './api'

const BEIJING: TreeNode = { value: '110000', text: '北京市' }

/** The dealers of the rider's province, or of the one that they pick. */
export function useDealers() {
  const provinces = useRecord(() => getRegions(1))
  /** The province of the rider's position; null without a position. */
  const locatedName = shallowRef<string | null>('')
  const picked = shallowRef<TreeNode>()

  const all = useRecord(async () => {
    // A failed or refused position becomes undefined, so that the dealers still load, only without
    // coordinates.
    const fix = await getPosition({ type: 'gcj02', geocode: true }).catch(() => undefined)
    // Null alone means no position, which leads to Beijing and allows another try later. "" stands
    // for a position without a province, and for the time before the first answer.
    locatedName.value = fix ? (fix.address?.province ?? '') : null
    return preSaleShopList(fix && { lat: fix.latitude, lng: fix.longitude })
  })

  const province = computed<TreeNode>(() => {
    if (picked.value) return picked.value
    const name = locatedName.value
    // The list's own node is preferred; the constant serves while the list is loading or has
    // failed.
    if (name === null) return provinces.data?.find(({ value }) => value === BEIJING.value) ?? BEIJING
    // A name that the list lacks still works, because `shown` compares texts and not values. With
    // "" nothing is shown.
    return provinces.data?.find(({ text }) => text === name) ?? { value: '', text: name }
  })

  const shown = computed(() => {
    const name = province.value.text
    return name ? (all.data ?? []).filter((dealer) => dealer.province === name) : []
  })

  onReady(() => {
    void provinces.reload()
    void all.reload()
  })
  // Once a position was found, a later permission change doesn't load the dealers again.
  onLocationAllowed(() => locatedName.value === null, all.reload)

  return reactive({ all, province, shown, pick: ([node]: TreeNode[]) => (picked.value = node) })
}
