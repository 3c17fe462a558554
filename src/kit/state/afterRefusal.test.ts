import { expect, it, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { afterRefusal, setFailureHandler, setRemedies, useAction, useRecord } from '.'

it.each([
  ['a refusal', { code: 400, message: '地址不存在' }, 1],
  ['a lost answer', { code: 0, message: '', isUnanswered: true }, 0],
  ['a change of mind', new Cancelled(), 0],
  ['a lapsed login, which a reload would only meet again', { code: 401, message: '请先登录' }, 0],
])('loads anew after a refusal only: %s', async (_, reason, reloads) => {
  setRemedies((failure) =>
    failure === reason && 'code' in reason && reason.code === 401 ? { text: '', run() {} } : undefined,
  )
  const reload = vi.fn()
  await expect(Promise.reject(reason).catch(afterRefusal(reload))).rejects.toBe(reason)
  expect(reload).toHaveBeenCalledTimes(reloads)
})

it('leaves the reason of a refusal in place when the reload fails, unless that needs a login', async () => {
  vi.useFakeTimers()
  const shown = vi.fn()
  setFailureHandler(shown)
  const addresses = useRecord(vi.fn().mockResolvedValueOnce(['home']).mockRejectedValue('offline'))
  await addresses.reload()
  await useAction(() => Promise.reject('gone').catch(afterRefusal(addresses.reload)))()
  await vi.advanceTimersByTimeAsync(0)
  expect(addresses.failure).toBeDefined()
  expect(shown).toHaveBeenCalledExactlyOnceWith('gone')

  setRemedies(() => ({ text: '去登录', run() {} }))
  await addresses.reload()
  expect(shown).toHaveBeenCalledTimes(2)
  setRemedies(() => undefined)

  await vi.advanceTimersByTimeAsync(2000)
  await addresses.refresh()
  expect(shown).toHaveBeenLastCalledWith('offline')
  vi.useRealTimers()
})
