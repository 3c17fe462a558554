import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { texts } from '@/kit/text'
import { readPost } from '@/community/api/records/post'
import '../../texts'
import VideoPlayer from './VideoPlayer.vue'

vi.mock('@/kit/feedback')

it('says so when a post has no address for its video, instead of opening an empty screen', async () => {
  setActivePinia(createPinia())
  const player = mount(VideoPlayer, { props: { post: readPost({ type: 6 }) }, global: { plugins: [texts] } })
  await player.get('.cover').trigger('click')
  expect(toast).toHaveBeenCalledExactlyOnceWith('暂时无法播放这段视频')
  expect(player.find('video').exists()).toBe(false)
})
