import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { weChatOauthBind } from '@/community/api/logins'
import { readCommunityUser } from '@/community/api/records/session'
import { useSession } from '@/community/store'
import { finishWeChatBinding, startWeChatBinding } from './weChatBinding'

vi.mock('@/community/api/logins')
vi.mock('@/kit/system')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original()),
  getCurrentPages: () => [{ options: { totalPrice: '9.90?code=abc' } }],
}))

it('posts a code once, and only if the member set out to get one', async () => {
  setActivePinia(createPinia())
  useSession().userInfo = readCommunityUser({ uid: 7 })
  vi.mocked(weChatOauthBind).mockRejectedValue('授权无效')

  await finishWeChatBinding()
  expect(weChatOauthBind).not.toHaveBeenCalled()

  await startWeChatBinding()
  await finishWeChatBinding().catch(() => {})
  await finishWeChatBinding()
  expect(weChatOauthBind).toHaveBeenCalledExactlyOnceWith({ uid: '7', code: 'abc' })
})
