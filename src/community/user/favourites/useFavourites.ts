/*
 * Provides the state and actions for saved products and saved columns: a record with the list, the
 * marks of its edit mode and a removal. Products leave the removal to useRemoval, whereas columns
 * are removed one request each and then compared with a fresh list.
 */
import { computed, reactive, ref, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getFavouriteColumns, removeFavouriteColumn } from '@/community/api/columnFavourites'
import { getFavorite, removeFavourites } from '@/community/api/shop'
import { useRemoval } from '@/community/ui/inputs/removal'
import { useMarks } from './marks'

export function useFavouriteGoods() {
  const record = useRecord(() => getFavorite({ page: 1 }))
  const listedIds = () => record.data?.map(({ key }) => key) ?? []
  const marks = useMarks(listedIds)

  const remove = useRemoval(marks, {
    listedIds,
    // The back-end call gets the loaded products beside the keys, so it depends on the list as it
    // is when the removal runs.
    remove: (keys) => removeFavourites(record.data ?? [], keys),
    reload: record.reload,
    failureText: () => t('favourites.deleteFailed'),
  })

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
    // Waits for every removal even if some fail. The outcomes keep the order of ids, which lets
    // the next line match them by index.
    const outcomes = await Promise.allSettled(ids.map(removeFavouriteColumn))
    const removed = ids.filter((_, index) => outcomes[index]?.status === 'fulfilled')
    const isKept = ({ id }: { id: string }) => !removed.includes(id)
    record.data = record.data?.map((list) => list.filter(isKept))
    // This also drops a list that was requested before.
    const reloaded = record.reload()
    // A removal whose answer got lost may hold all the same.
    if (removed.length < ids.length) await reloaded
    // Counts what is still listed rather than what was rejected. With 1 and 2 marked and 2
    // refused, the fresh list holds 2 and 3, so the count is 1.
    const count = record.data?.flat().filter(({ id }) => ids.includes(id)).length
    toast(count ? t('favourites.kept', { count }) : t('favourites.removed'))
  })

  // Marks belong to the shelf on display; ending the mode also clears them.
  watch(shelf, () => (marks.isOn = false))

  return reactive({ record, shelf, rows, marks, remove })
}
