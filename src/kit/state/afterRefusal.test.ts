/*
 * Checks when a failed change loads its data anew, and which failures a person gets to see. The
 * first test calls `afterRefusal` alone; the second joins it with `useAction` and a record whose
 * reloads fail. Remedies and the failure handler are shared by the whole module, so each case sets
 * what it needs.
 */
import { expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { afterRefusal, setFailureHandler, setRemedies, useAction, useRecord } from '.'

it.each([
  ['a refusal', { code: 400, message: '地址不存在' }, 1],
  ['a lost answer', { code: 0, message: '', isUnanswered: true }, 0],
  ['a change of mind', new Cancelled(), 0],
  ['a lapsed login, which a reload would only meet again', { code: 401, message: '请先登录' }, 0],
])('loads anew after a refusal only: %s', async (_, reason, reloads) => {
  // Only the 401 gets a remedy, which is what keeps `afterRefusal` from reloading.
  setRemedies((failure) =>
    failure === reason && 'code' in reason && reason.code === 401 ? { text: '', run() {} } : undefined,
  )
  const reload = vi.fn()
  await expect(Promise.reject(reason).catch(afterRefusal(reload))).rejects.toBe(reason)
  expect(reload).toHaveBeenCalledTimes(reloads)
})

it.each([
  [
    'why it was refused',
    (reload: () => unknown) => Promise.reject('gone').catch(afterRefusal(reload)),
    ['gone'],
  ],
  ['that it worked', async (reload: () => unknown) => (toast('deleted'), void reload()), []],
])('leaves %s in place when the reload fails, unless that needs a login', async (_, change, told) => {
  vi.useFakeTimers()
  const shown = vi.fn((reason) => toast(String(reason)))
  setFailureHandler(shown)
  const offline = (): Promise<string[]> => delay(100).then(() => Promise.reject('offline'))
  // The first load succeeds, so the record has content when the later ones fail.
  const addresses = useRecord(vi.fn(offline).mockResolvedValueOnce(['home']))
  const settled = () => vi.advanceTimersByTimeAsync(100)
  await addresses.reload()
  await useAction(() => change(addresses.reload))()
  // Neither change waits for its reload, which fails only after these 100 ms.
  await settled()
  expect(addresses.failure).toBeDefined()
  expect(shown.mock.calls.flat()).toEqual(told)

  // With a remedy to offer, the failed reload is shown even so soon after the change.
  setRemedies(() => ({ text: '去登录', run() {} }))
  void addresses.reload()
  await settled()
  expect(shown.mock.calls.flat()).toEqual([...told, 'offline'])
  setRemedies(() => undefined)

  // No change came just before this one, so its failure is shown without a remedy, too.
  void addresses.reload()
  await settled()
  expect(shown.mock.calls.flat()).toEqual([...told, 'offline', 'offline'])
  vi.useRealTimers()
})
