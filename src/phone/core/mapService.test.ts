/*
 * Checks how a failed map call becomes a rejection with a code and a message. `request` is mocked,
 * so each test decides what `ask` receives, while the rest of the network module stays real.
 */
import { expect, it, vi } from 'vitest'
import { request } from '@/kit/network'
import { getInputTips, regeo } from './mapService'
import './texts'

vi.mock('@/kit/network', async (load) => ({ ...(await load<object>()), request: vi.fn() }))

const reply = (status: number, data: unknown) => ({ status, headers: {}, data })

it.each([
  ['a refusal', reply(200, { status: '0', info: 'INVALID_USER_KEY' }), -102, 'INVALID_USER_KEY'],
  ['a refusal without a reason', reply(200, { status: '0' }), -102, '请求失败!'],
  ['an error page', reply(500, 'Bad Gateway'), -101, '请求失败!'],
])('rejects with its code for %s', async (_, answer, code, message) => {
  vi.mocked(request).mockResolvedValue(answer)
  await expect(regeo({ location: '120,30' })).rejects.toMatchObject({ code, message })
})

it('rejects with -100 when nobody answers', async () => {
  // The empty message yields no failure text, so `ask` falls back to its default one.
  vi.mocked(request).mockRejectedValue({ code: 0, message: '' })
  await expect(getInputTips('路')).rejects.toMatchObject({ code: -100, message: '请求失败!' })
})
