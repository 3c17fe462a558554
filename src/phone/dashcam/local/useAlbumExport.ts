/*
 * Exports a batch of entries to the album and keeps the reactive state that shows how far it has
 * got. `save` creates a scope, stores it in `task` and passes it down to each file's export;
 * `cancel` cancels that same scope and then tells the plug-in. `task` is also the lock that admits
 * one batch at a time. After an Android cancel it is free again while the old batch may still be
 * winding down, so late code compares `task` with its own scope before it touches shared state.
 */
import { reactive, type Ref } from 'vue'
import { clamp } from '@/kit/clamp'
import { failureText, isCancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { onHide, onUnload } from '@/kit/pages'
import { getLanguage, t } from '@/kit/text'
import { nativeCancelAlbumExport } from '../bridge/album'
import { ldvrLog, ldvrWarn } from '../log'
import type { DvrLocalEntry } from '../media/localIndex'
import { isIosDvr } from '../platform'
import { Scope } from '../scope'
import { exportToAlbum } from './exportToAlbum'

const DONE_PAUSE_MS = 280
const SUCCESS_DURATION_MS = 2000
const FAILURE_DURATION_MS = 2500
const MAX_TOAST_CHARS = { 'zh-CN': 36, 'en-US': 108 }

/** The bar of a whole batch, in which every file has the same share. */
export function batchPercent(index: number, total: number, filePercent: number): number {
  // The second of three files at 50 percent gives 33 + 16 = 49. With more than 100 files the share
  // would round down to 0, hence the minimum of 1.
  const share = Math.max(1, Math.floor(100 / total))
  return clamp(Math.floor((index / total) * 100) + Math.floor((share * filePercent) / 100), 1, 99)
}

/** Saves recordings to the album one after another. The first failure ends the batch, and so does leaving the page. */
export function useAlbumExport(pageAlive: Readonly<Ref<boolean>>) {
  const progress = reactive({ isRunning: false, tip: '', percent: 0, index: 0, total: 0 })
  let task: Scope | undefined

  async function saveOne(entry: DvrLocalEntry, index: number, scope: Scope): Promise<void> {
    scope.check()
    // Read before the await, so that a batch started later can't change the total that this file's
    // callback uses.
    const { total } = progress
    const tip = t(entry.isPhoto ? 'dvr.album.savingPhoto' : 'dvr.album.tip')
    Object.assign(progress, { tip, index: index + 1, percent: batchPercent(index, total, 0) })
    const { method, uri } = await exportToAlbum(entry, scope, (percent) => {
      // After a cancel on Android `progress` may already belong to the next batch.
      if (!scope.canceled) progress.percent = batchPercent(index, total, percent)
    })
    ldvrLog('localFiles.export.ok', { index, name: entry.name, method, uri })
  }

  /** Resolves with whether every entry was saved. */
  async function save(entries: DvrLocalEntry[]): Promise<boolean> {
    if (task) return false
    // Set before the first await, so a second tap finds the lock taken.
    const scope = (task = new Scope())
    Object.assign(progress, { isRunning: true, total: entries.length })
    let count = 0
    try {
      for (const entry of entries) {
        await saveOne(entry, count, scope)
        // Raised only after a save, so in the `catch` it is both the number of files saved and the
        // zero-based index of the one that failed.
        count++
      }
      // On iOS the last file may have been saved despite a cancel, so the scope is checked again
      // before success is shown.
      scope.check()
      Object.assign(progress, { percent: 100, tip: t('dvr.album.success') })
      await scope.sleep(DONE_PAUSE_MS)
      if (isIosDvr()) toast({ text: t('dvr.album.saved'), duration: SUCCESS_DURATION_MS })
      else toast({ text: t('dvr.album.success'), icon: 'success', duration: SUCCESS_DURATION_MS })
      return true
    } catch (reason) {
      // After an Android cancel `task` no longer matches, which avoids a second toast: `cancel`
      // has already shown one.
      if (task === scope && pageAlive.value) explain(reason, scope, count)
      return false
    } finally {
      if (task === scope) close()
    }
  }

  function explain(reason: unknown, scope: Scope, count: number): void {
    if (scope.canceled || isCancelled(reason)) {
      ldvrLog('localFiles.export.canceledDone', { done: count })
      return toast(t(count ? 'dvr.album.canceledAfter' : 'dvr.canceled', { count }))
    }
    const text = failureText(reason, t('dvr.album.saveFailed'))
    ldvrWarn('localFiles.export.fail', { index: count, tip: text, err: reason })
    toast({ text: shortened(text), duration: FAILURE_DURATION_MS })
  }

  function close(): void {
    task = undefined
    progress.isRunning = false
  }

  /** Android closes the sheet at once; iOS keeps it until the file in progress has ended. */
  async function cancel(): Promise<void> {
    const scope = task
    // Hiding and then unloading the page calls this twice; the second call ends here.
    if (!scope || scope.canceled) return
    ldvrLog('localFiles.export.cancelTap', { percent: progress.percent, tip: progress.tip })
    scope.cancel()
    if (isIosDvr()) progress.tip = t('dvr.canceling')
    else {
      close()
      if (pageAlive.value) toast(t('dvr.canceled'))
    }
    const { cancelable } = await nativeCancelAlbumExport()
    // The batch may have ended during the await. On Android `close` has already cleared `task`, so
    // this tip can appear only on iOS.
    if (!cancelable && task === scope) progress.tip = t('dvr.album.stopsAfterFile')
  }

  onHide(cancel)
  onUnload(cancel)

  return { progress, save, cancel }
}

/** The plug-in's reasons can be longer than a toast. */
function shortened(text: string): string {
  return text.slice(0, MAX_TOAST_CHARS[getLanguage()])
}
