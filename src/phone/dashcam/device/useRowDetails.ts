import { reactive, watch } from 'vue'
import { ldvrLog } from '../log'
import { readLocalIndex } from '../media/localIndex'
import type { DvrFile } from '../media/model'
import { FIRST_WAVE, hydrateListThumbs } from '../media/thumbs'
import { Scope } from '../scope'
import { useDvrStore } from '../store'
import { downloadedEntry } from './download'

const WAVE_DELAY_MS = 80
const MARK_DELAY_MS = 400

interface RowDetailsOptions {
  rows: () => DvrFile[]
  rowsOnScreen: () => DvrFile[]
  isIdle: () => boolean
}

/**
 * Fills in what never holds up the list: thumbnails in waves, those on the screen first, then which rows are on
 * the phone. It starts over when the rows change, and rests unless `isIdle`. Returns the ids of the downloaded rows.
 */
export function useRowDetails({ rows, rowsOnScreen, isIdle }: RowDetailsOptions): Set<string> {
  const dvr = useDvrStore()
  const downloadedIds = reactive(new Set<string>())

  async function runWave(scope: Scope): Promise<number> {
    await scope.sleep(WAVE_DELAY_MS)
    const startedAt = Date.now()
    const isStale = () => scope.canceled
    const gained = await hydrateListThumbs([...rowsOnScreen(), ...rows()], { limit: FIRST_WAVE, isStale })
    ldvrLog('deviceFiles.thumbs.done', { gained, elapsedMs: Date.now() - startedAt })
    return gained
  }

  async function fillIn(scope: Scope): Promise<void> {
    while (await runWave(scope));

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
