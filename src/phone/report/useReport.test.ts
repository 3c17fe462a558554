/*
 * Checks how the report's loading tells an absent report from a failed request. Both leave the
 * back-end's message in `report.failure`; only `isMissing` differs. The page and the request are
 * mocked, so the code between them really runs.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { usePage } from '@/kit/pages'
import { openProtectedStorage } from '@/kit/storage/protected'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { useReport } from './useReport'

vi.mock('@/kit/pages')
vi.mock('@/phone/core/requestQuietly')

beforeEach(openProtectedStorage)

// Code 200 with null data means that there is no report, while 3001 is an ordinary failure.
it.each([
  [200, '该周期暂无骑行记录', true],
  [3001, '系统繁忙', false],
])('a response with code %d and "%s" says that there is no report: %s', async (code, message, isNone) => {
  setActivePinia(createPinia())
  vi.mocked(usePage, { partial: true }).mockReturnValue({ query: {} })
  vi.mocked(requestQuietly).mockResolvedValue({ code, message, data: null })
  const { report, isMissing } = useReport()
  await report.reload()
  expect([report.failure, isMissing.value]).toEqual([message, isNone])
})
