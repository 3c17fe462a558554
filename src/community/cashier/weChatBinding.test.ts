/*
 * Checks that a WeChat code is posted only after the member has started the binding, and just once
 * even when the post is refused. Each case runs the same sequence with the code in a different
 * place: behind the price, or as a parameter of its own.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getCurrentPages } from '@/kit/pages'
import { weChatOauthBind } from '@/community/api/logins'
import { readCommunityUser } from '@/community/api/records/session'
import { useSession } from '@/community/store'
import { finishWeChatBinding, startWeChatBinding } from './weChatBinding'

vi.mock('@/community/api/logins')
vi.mock('@/kit/system')
vi.mock('@/kit/pages', async (original) => ({ ...(await original()), getCurrentPages: vi.fn() }))

it.each<Record<string, string>>([{ totalPrice: '9.90?code=abc' }, { totalPrice: '9.90', code: 'abc' }])(
  'posts the code of %o once, and only if the member set out to get one',
  async (options) => {
    vi.mocked(getCurrentPages).mockReturnValue([{ route: 'packageC/points-pay/pay', options }])
    vi.mocked(weChatOauthBind).mockReset().mockRejectedValue('授权无效')
    setActivePinia(createPinia())
    useSession().userInfo = readCommunityUser({ uid: 7 })

    await finishWeChatBinding()
    // The code is there, but nobody has started a binding.
    expect(weChatOauthBind).not.toHaveBeenCalled()

    await startWeChatBinding()
    await finishWeChatBinding().catch(() => {})
    // The refused attempt has already used up the recorded start, so this call posts nothing.
    await finishWeChatBinding()
    expect(weChatOauthBind).toHaveBeenCalledExactlyOnceWith({ uid: '7', code: 'abc' })
  },
)
