/*
 * Checks that the seller gate recognises the refusal of a member who is no distributor in either
 * language, and that it passes the refusal on to its caller in each case.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { setLanguage } from '@/kit/text'
import { Refused } from '@/community/core/http'
import { routerTo } from '@/community/core/navigation'
import { loadEnglishWords } from '@/community/core/siteWords'
import { useSellerGate } from './useSellerGate'

vi.mock('@/kit/feedback')
vi.mock('@/community/core/launched', () => ({ onLaunched: Promise.resolve() }))
vi.mock('@/community/core/navigation')
vi.mock('@/community/ui/login/memberPage')
// Runs the delayed step at once, so the redirect has already happened when the promise rejects.
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => (_: number, run: () => unknown) => run() }))

it.each([
  ['zh-CN', '请先成为分销商！', 1],
  ['en-US', '请先成为分销商！', 1],
  ['en-US', '请先成为分销商', 1],
  ['en-US', '系统繁忙，请稍后再试', 0],
] as const)('in %s, leads away who is told "%s": %i', async (language, info, times) => {
  await loadEnglishWords()
  setLanguage(language)
  onTestFinished(() => setLanguage('zh-CN'))
  // The rows share this mock, so calls from an earlier row would be counted here too.
  vi.mocked(routerTo).mockClear()
  // The gate compares the text in `info`, not the general `msg`.
  const data = { code: 400, msg: 'error', data: { info } }
  const refusal = new Refused({ statusCode: 200, data, header: {}, config: { url: '' } })

  await expect(useSellerGate()(() => Promise.reject(refusal))).rejects.toBe(refusal)
  expect(routerTo).toHaveBeenCalledTimes(times)
})
