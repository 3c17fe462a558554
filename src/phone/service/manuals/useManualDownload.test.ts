import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { choose } from '@/kit/feedback'
import { FILE, readDocument } from '../help/model'
import { useManualDownload } from './useManualDownload'

vi.mock('@/kit/feedback')
vi.mock('@/kit/files', () => ({ toTemporaryPath: async () => '_doc/manual.pdf' }))

const MINUTE = 60_000

it('gives a large manual minutes to load', async () => {
  vi.useFakeTimers()
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 200
      onload = () => {}
      onabort = () => {}
      open() {}
      abort() {
        this.onabort()
      }
      send() {
        setTimeout(() => this.onload(), 5 * MINUTE)
      }
    },
  )
  const manual = readDocument({ pressType: FILE, htmlContent: '{"filePath":"https://web/manual.pdf"}' })
  const scope = effectScope()
  void scope.run(useManualDownload)?.openResultInfo(manual)
  await vi.advanceTimersByTimeAsync(5 * MINUTE)
  expect(choose).toHaveBeenCalled()
  scope.stop()
})
