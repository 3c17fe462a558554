import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { alert } from '@/kit/feedback'
import { switchTab } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { http } from '@/community/core/http'
import { readCommunityUser } from '@/community/api/records/session'
import { useCommunity, useInit } from '.'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(switchTab).mockResolvedValue()
  webStorage.clear()
  setActivePinia(createPinia())
  vi.spyOn(http, 'post').mockReturnValue(new Promise(() => {}))
  vi.spyOn(http, 'get').mockReturnValue(new Promise(() => {}))
})

it('takes settings over the known ones and reads flags however they are written', () => {
  const init = useInit()
  expect([init.config.invite_open, init.config.picture_magnification]).toEqual([true, 1])
  init.setInitConfig({
    website_name: '车友社区',
    community: { forum_name: '圈子' },
    shop: '0',
    need_invite: '0',
  })
  init.setInitConfig({ community: { user_name: '圈主' }, third_login: '1', doc_type: 'pdf, doc' })
  expect(init.config).toMatchObject({
    website_name: '车友社区',
    community: { forum_name: '', user_name: '圈主' },
    shop: false,
    need_invite: false,
    third_login: true,
    doc_type: ['pdf', 'doc'],
  })
})

it('tells once when one of several features is off', () => {
  const init = useInit()
  init.setInitConfig({ open_list: ['agapi_rank', 'event'] })
  expect(init.getHaveEmpower('agapi')).toBe(false)
  expect(init.getHaveEmpowerModal({ a: 'agapi_rank', b: 'event' })).toBe(true)
  expect(alert).not.toHaveBeenCalled()
  expect(init.getHaveEmpowerModal({ a: 'agapi_rank', b: 'shop', c: 'box' })).toBe(false)
  expect(alert).toHaveBeenCalledOnce()
})

it('leaves nothing of one member to the next', () => {
  const community = useCommunity()
  const logIn = (uid: number) =>
    community.loginAction({
      user: readCommunityUser({ uid }),
      token: `t${uid}`,
      token_time: '',
      noJump: true,
    })
  logIn(1)
  community.setPageCache({ name: 'mineCache', key: 'boards', value: ['骑行'] })
  community.setUserImage([{ id: '1', path: 'a.png' }])

  logIn(2)
  expect(community.getPageCache('mineCache')).toBeUndefined()
  expect([community.userImage, community.userInfo.uid]).toEqual([[], '2'])
  community.logout()
  expect([community.hasLogin, community.userInfo.uid, webStorage.get('token')]).toEqual([false, '', ''])
})

it('strikes a choice off when it is chosen again', () => {
  const community = useCommunity()
  for (const id of ['12', '13', '12']) community.updateChooseChannelId(id)
  expect(community.messageChooseChannelId).toEqual(['13'])
  for (const id of [1, '2', '1']) community.updateShareGoodsList({ id })
  expect(community.shareGoodsList).toEqual([{ id: '2' }])
  community.clearShareGoodsList()
  expect(community.shareGoodsList).toEqual([])
})
