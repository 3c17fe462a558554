/*
 * Checks that a download is limited by silence and not by its whole length. The real `download`
 * runs on a fake `XMLHttpRequest` under fake timers, while messages, pages and files are mocked.
 */
import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { alert, choose } from '@/kit/feedback'
import { FILE, readDocument } from '../help/model'
import { useManualDownload } from './useManualDownload'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', () => ({ useUntilVisible: () => async () => {} }))
vi.mock('@/kit/files', () => ({ toTemporaryPath: async () => '_doc/manual.pdf' }))

const MINUTE = 60_000

it('gives a large manual minutes to load, but says soon that nothing more comes', async () => {
  vi.useFakeTimers()
  let isStalled = false
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 200
      onload = () => {}
      onabort = () => {}
      onprogress = (_: object) => {}
      open() {}
      abort() {
        // A browser reports an abort through this handler too, so the waiting download can end.
        this.onabort()
      }
      send() {
        if (isStalled) return
        // Progress comes at 0.5, 1 and so on up to 4.5 minutes, and the end at 5, so the silence
        // never exceeds 30 seconds.
        for (let half = 1; half < 10; half++) setTimeout(() => this.onprogress({}), (half * MINUTE) / 2)
        setTimeout(() => this.onload(), 5 * MINUTE)
      }
    },
  )
  const manual = readDocument({ pressType: FILE, htmlContent: '{"filePath":"https://web/manual.pdf"}' })
  const scope = effectScope()
  const download = scope.run(useManualDownload)!
  void download.openResultInfo(manual)
  await vi.advanceTimersByTimeAsync(5 * MINUTE)
  expect(choose).toHaveBeenCalled()

  isStalled = true
  void download.openResultInfo(manual)
  // Now no event comes at all, and the failure must show within one minute.
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect(alert).toHaveBeenCalled()
  scope.stop()
})
