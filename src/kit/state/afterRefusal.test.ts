import { expect, it, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { afterRefusal, setRemedies } from '.'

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
