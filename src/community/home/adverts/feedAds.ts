import { computed } from 'vue'
import { drawAdGap, hasAdAfter } from '../model'
import { useAdverts } from '../store'

/** Returns the ad unit to show after the row at an index, if any. */
export function useFeedAds(): (index: number) => string | undefined {
  const adverts = useAdverts()
  const gap = computed(() => drawAdGap(adverts.InfomationAdConfig))
  const templateAd = computed(() =>
    adverts.uniAdList.find(({ ad_slot, is_show }) => is_show && ad_slot === 'SLOT_ID_WEAPP_TEMPLATE'),
  )
  return (index) => (hasAdAfter(index, gap.value) ? templateAd.value?.ad_unit_id : undefined)
}
