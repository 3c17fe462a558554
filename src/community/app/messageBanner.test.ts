import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getMessageList } from '@/community/api/unreadMessages'
import { routerTo } from '@/community/core/navigation'
import { useInit } from '@/community/store'
import { useMessageBanner } from './messageBanner'

vi.mock('@/community/api/unreadMessages')
vi.mock('@/community/core/navigation')

it.each([
  ['thread', { url: '/packageA/post-page/post-page', query: { id: '7' } }],
  ['invite', { url: '/user/message/sys-news' }],
])('opens a message of the kind "%s"', async (route, page) => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ user_popup: 1, popup_all_set: 1 })
  const message = { id: '1', title: '新消息', content: '', route, thread_id: '7', link_id: '' }
  vi.mocked(getMessageList).mockResolvedValue([message])
  const banner = useMessageBanner()
  await banner.load()
  banner.toMessageDetail()
  expect(routerTo).toHaveBeenLastCalledWith(page)
})
