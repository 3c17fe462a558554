import { computed, reactive, ref, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getFavouriteColumns, removeFavouriteColumn } from '@/community/api/columnFavourites'
import { getFavorite, removeFavourites } from '@/community/api/shop'
import { needsLogin } from '@/community/core/http'
import { spinUntil } from '@/community/ui/page/spinner'
import { useMarks } from './marks'

export function useFavouriteGoods() {
  const record = useRecord(() => getFavorite({ page: 1 }))
  const marks = useMarks(() => record.data?.map(({ key }) => key) ?? [])

  const remove = useAction(
    async (keys: string[]) => {
      const removed = record.data?.filter(({ key }) => keys.includes(key))
      if (!removed?.length) return
      const wasOn = marks.isOn
      // Some may be gone even if it fails, and all of them if only its answer got lost.
      await spinUntil(removeFavourites(removed).finally(record.reload)).catch((reason) => {
        if (record.data?.some(({ key }) => keys.includes(key))) throw reason
      })
      // Other marked rows have yet to be deleted.
      marks.ids = marks.ids.filter((id) => !keys.includes(id))
      if (wasOn && !marks.ids.length) marks.isOn = false
    },
    {
      inTurn: true,
      onFailure: (reason) => (needsLogin(reason) ? showFailure(reason) : toast(t('favourites.deleteFailed'))),
    },
  )

  return { record, marks, remove }
}

export function useFavouriteColumns() {
  const record = useRecord(getFavouriteColumns)
  const shelf = ref(0)
  const rows = computed(() => record.data?.[shelf.value] ?? [])
  const marks = useMarks(() => rows.value.map(({ id }) => id))

  const remove = useAction(async () => {
    const ids = marks.ids
    if (!ids.length) return
    const outcomes = await Promise.allSettled(ids.map(removeFavouriteColumn))
    const removed = ids.filter((_, index) => outcomes[index]?.status === 'fulfilled')
    const isKept = ({ id }: { id: string }) => !removed.includes(id)
    record.data = record.data?.map((list) => list.filter(isKept))
    // This also drops a list that was requested before.
    const reloaded = record.reload()
    // A removal whose answer got lost may hold all the same.
    if (removed.length < ids.length) await reloaded
    const count = record.data?.flat().filter(({ id }) => ids.includes(id)).length
    toast(count ? t('favourites.kept', { count }) : t('favourites.removed'))
  })

  watch(shelf, () => (marks.isOn = false))

  return reactive({ record, shelf, rows, marks, remove })
}
