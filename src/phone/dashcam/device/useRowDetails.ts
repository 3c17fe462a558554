import { reactive, type Ref, watch } from 'vue'
import { ldvrLog, stopwatch } from '../log'
import { findDownloadedMedia, readLocalIndex } from '../media/localIndex'
import type { DvrFile, TabKey } from '../media/model'
import { countThumbs, FIRST_WAVE, hydrateListThumbs } from '../media/thumbs'
import { Scope } from '../scope'
import { useDvrStore } from '../store'
import { downloadedEntry } from './download'

const WAVE_DELAY_MS = 80
const MARK_DELAY_MS = 400

interface RowDetailsOptions {
  tab: Readonly<Ref<TabKey>>
  rows: () => DvrFile[]
  rowsOnScreen: () => DvrFile[]
  isIdle: () => boolean
}

/**
 * Fills in what never holds up the list: thumbnails in waves, those on the screen first, then which rows are on
 * the phone. It starts over when the rows change, and rests unless `isIdle`. Returns the ids of the downloaded rows.
 */
export function useRowDetails({ tab, rows, rowsOnScreen, isIdle }: RowDetailsOptions): Set<string> {
  const dvr = useDvrStore()
  const downloadedIds = reactive(new Set<string>())
  /** These tell the passes and their waves apart in the log. */
  let passes = 0
  let waves = 0

  async function runWave(scope: Scope): Promise<number> {
    await scope.sleep(WAVE_DELAY_MS)
    const elapsedMs = stopwatch()
    const wave = { runId: ++waves, tab: tab.value }
    const count = rows().length
    const cached = countThumbs(rows())
    const need = count - cached
    ldvrLog('deviceFiles.thumbs.start', { ...wave, count, need, cached, limit: FIRST_WAVE })
    const isStale = () => scope.canceled
    const gained = await hydrateListThumbs([...rowsOnScreen(), ...rows()], { limit: FIRST_WAVE, isStale })
    ldvrLog('deviceFiles.thumbs.done', { ...wave, gained, still: need - gained, elapsedMs: elapsedMs() })
    return gained
  }

  async function fillIn(scope: Scope): Promise<void> {
    ldvrLog('deviceFiles.thumbs.deferredStart', { seq: ++passes, tab: tab.value, listCount: rows().length })
    while (await runWave(scope));

    await scope.sleep(MARK_DELAY_MS)
    const index = readLocalIndex()
    for (const row of rows()) {
      // Most rows were never downloaded, and a wait for each of them would add up to a dropped frame.
      const isListed = findDownloadedMedia(index, row, dvr.ssid) !== undefined
      if (isListed && (await scope.run(() => downloadedEntry(index, row, dvr.ssid))))
        downloadedIds.add(row.id)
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
