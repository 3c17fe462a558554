/*
 * Mounts the player, taps its cover and checks whether a video follows. Without an address there
 * is a toast and no video. With one, the video keeps its source while only the query changes, and
 * goes away when the path does.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { texts } from '@/kit/text'
import { readPost } from '@/community/api/records/post'
import '../../texts'
import VideoPlayer from './VideoPlayer.vue'

vi.mock('@/kit/feedback')

const film = (video_url: string) => ({ post: readPost({ type: 6, video_url }) })

it('says so when a post has no address for its video, instead of opening an empty screen', async () => {
  setActivePinia(createPinia())
  const player = mount(VideoPlayer, { props: film(''), global: { plugins: [texts] } })
  await player.get('.cover').trigger('click')
  // The real texts are installed, so the toast is compared with the sentence itself, not with its
  // key.
  expect(toast).toHaveBeenCalledExactlyOnceWith('暂时无法播放这段视频')
  expect(player.find('video').exists()).toBe(false)
})

it('goes on with its video when only the signature of the address changes', async () => {
  setActivePinia(createPinia())
  // The stub hands src to a plain video element, where the test can read which address is in use.
  const global = { plugins: [texts], stubs: { VideoView: { props: ['src'], template: '<video :src />' } } }
  const player = mount(VideoPlayer, { props: film('https://films.test/a.mp4?key=1'), global })
  await player.get('.cover').trigger('click')
  // A new src would make the browser load the video from the start, so the old address stays
  // although its key has changed.
  await player.setProps(film('https://films.test/a.mp4?key=2'))
  expect(player.get('video').attributes('src')).toBe('https://films.test/a.mp4?key=1')
  await player.setProps(film('https://films.test/b.mp4?key=3'))
  expect(player.find('video').exists()).toBe(false)
})
