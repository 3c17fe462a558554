/*
 * Saves a batch of recordings in order and publishes its progress. Each batch has its own scope in
 * `running`, which bars a second batch and lets `cancel` stop the current one. The heartbeat rests
 * meanwhile and resumes after success, failure and cancellation alike.
 */
import { reactive, type Ref, watch } from 'vue'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { onUnload } from '@/kit/pages'
import { t } from '@/kit/text'
import { pauseDvrHeartbeat, resumeDvrHeartbeat } from '../camera/heartbeat'
import type { DvrFile, TabKey } from '../media/model'
import { createDownloadScope, type Scope } from '../scope'
import { useDvrStore } from '../store'
import { saveRecording } from './download'

const OUTCOME_DURATION_MS = 2500
const PAUSE_REASON = 'deviceFiles.download'

/** Downloads recordings one after another. The first failure ends the batch, and so does leaving the page. */
export function useDownloadBatch(isActive: Readonly<Ref<boolean>>, onSaved: (row: DvrFile) => void) {
  const dvr = useDvrStore()
  const progress = reactive({ isRunning: false, tip: '', percent: 0, index: 0, total: 0 })
  let running: Scope | undefined

  /** Resolves with whether every row was saved. */
  async function download(rows: DvrFile[], tabKey: TabKey): Promise<boolean> {
    if (running) return false
    const scope = (running = createDownloadScope())
    const onProgress = (percent: number) => scope.canceled || (progress.percent = percent)
    const report = (text: string, duration?: number) => isActive.value && toast({ text, duration })
    Object.assign(progress, { isRunning: true, tip: t('dvr.download.tip'), total: rows.length })

    // Pings would compete with the transfer and be taken for a lost link.
    pauseDvrHeartbeat(PAUSE_REASON)
    let count = 0
    try {
      for (const row of rows) {
        // A cancellation that falls between two files ends the batch here, before the next one
        // starts.
        scope.check()
        Object.assign(progress, { index: count + 1, percent: 0 })
        await saveRecording(row, { serverUrl: dvr.serverUrl, ssid: dvr.ssid, tabKey, scope, onProgress })
        // Raised only once a file is saved. If the third of three fails, `count` is 2 and the
        // result is false, but the first two have been passed to `onSaved`.
        count++
        onSaved(row)
        progress.percent = 100
      }
      report(t('dvr.download.saved', { count }), OUTCOME_DURATION_MS)
    } catch (reason) {
      if (scope.canceled) report(t(count ? 'dvr.download.restCanceled' : 'dvr.download.canceled', { count }))
      else report(failureText(reason, t('dvr.download.failed')), OUTCOME_DURATION_MS)
    }
    resumeDvrHeartbeat(PAUSE_REASON)
    running = undefined
    progress.isRunning = false
    return count === rows.length
  }

  function cancel(): void {
    progress.tip = t('dvr.canceling')
    running?.cancel()
  }

  // With `sync` the transfer is canceled the moment the page turns inactive, not at Vue's next
  // flush.
  watch(isActive, (active) => active || cancel(), { flush: 'sync' })
  onUnload(cancel)

  return { progress, download, cancel }
}
