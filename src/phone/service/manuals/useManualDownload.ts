/*
 * Downloads a manual to a temporary file, then asks the rider whether to open it or keep it.
 * `openResultInfo` leads through the steps and stops at the first one that yields nothing.
 * `isDownloading` drives the display and also carries the cancel: `cancel` clears it, and
 * `fetchFile` then ends without a message.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import { copyText, openDocument } from '@/kit/devices'
import { alert, choose, confirm, toast } from '@/kit/feedback'
import { files } from '@/kit/files'
import { download } from '@/kit/network'
import { useUntilVisible } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { type DocumentRecord, fileUrlOf } from '../help/model'

/** Downloads a manual, which the rider then opens or keeps. */
export function useManualDownload() {
  const isDownloading = ref(false)
  const percent = ref(0)
  const untilVisible = useUntilVisible()
  // Does nothing until the first download replaces it, so `cancel` can be called at any time.
  let abort = (): void => {}

  /** The temporary file; undefined after a cancel or a failure. */
  async function fetchFile(url: string): Promise<string | undefined> {
    percent.value = 0
    isDownloading.value = true
    const task = download({ url, onProgress: (done) => (percent.value = done) })
    abort = task.abort
    // A failure and an abort both become undefined here; the next line tells them apart.
    const file = await task.catch(() => undefined)
    if (!isDownloading.value) return undefined
    isDownloading.value = false
    // A tapped notification may have opened another page, which the next question isn't about.
    await untilVisible()
    // An answer with another status, such as 404, also arrives as a file, but counts as failed.
    if (file?.status === 200) return file.path
    await alert(t('btn.download_failed'))
    return undefined
  }

  async function keep(temporaryPath: string): Promise<void> {
    const path = await files.keep(temporaryPath).catch(() => undefined)
    if (!path) return alert(t('btn.download_failed'))
    const content = t('app.appTip69', { str: path })
    // The path is copied only after the rider confirms; closing the message leaves the file kept
    // and the clipboard as it was.
    if (!(await confirm({ content, confirmText: t('btn.sure'), single: true }))) return
    await copyText(path).then(
      () => toast(t('app.appTip71')),
      () => toast(t('app.copy_error')),
    )
  }

  const openResultInfo = useAction(async (manual: DocumentRecord) => {
    const url = fileUrlOf(manual)
    if (!url) return alert(t('tip.fileDoesNotExist'))
    const path = await fetchFile(url)
    if (!path) return
    // The result is the index in `entries`, so their order must match the checks below. Any other
    // result does nothing, and the file stays temporary.
    const chosen = await choose({ title: manual.title, entries: [t('app.openDirectly'), t('btn.download')] })
    if (chosen === 0) await openDocument(path)
    if (chosen === 1) await keep(path)
  })

  function cancel(): void {
    isDownloading.value = false
    abort()
  }

  // A download doesn't outlive the scope that started it, and ending it this way shows no failure.
  onScopeDispose(cancel)

  return reactive({ isDownloading, percent, openResultInfo, cancel })
}
