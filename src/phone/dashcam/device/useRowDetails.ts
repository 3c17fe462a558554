import { reactive, watch } from 'vue'
import { readLocalIndex } from '../media/localIndex'
import type { DvrFile } from '../media/model'
import { FIRST_WAVE, hydrateListThumbs } from '../media/thumbs'
import { Scope } from '../scope'
import { useDvrStore } from '../store'
import { downloadedEntry } from './download'

const WAVE_DELAY_MS = 80
const MARK_DELAY_MS = 400

/**
 * Fills in what never holds up the list: thumbnails in waves, then which rows are on the phone. It starts over
 * when the rows change, and rests unless `isIdle`. Returns the ids of the downloaded rows.
 */
export function useRowDetails(rows: () => DvrFile[], isIdle: () => boolean): Set<string> {
  const dvr = useDvrStore()
  const downloadedIds = reactive(new Set<string>())

  async function fillIn(scope: Scope): Promise<void> {
    do await scope.sleep(WAVE_DELAY_MS)
    while (await hydrateListThumbs(rows(), { limit: FIRST_WAVE, isStale: () => scope.canceled }))

    await scope.sleep(MARK_DELAY_MS)
    const index = readLocalIndex()
    for (const row of rows()) {
      if (await scope.run(() => downloadedEntry(index, row, dvr.ssid))) downloadedIds.add(row.id)
      else downloadedIds.delete(row.id)
    }
  }

  watch([rows, isIdle], (_, __, onCleanup) => {
    const scope = new Scope()
    onCleanup(() => scope.cancel())
    if (isIdle()) fillIn(scope).catch(() => {})
  })

  return downloadedIds
}
