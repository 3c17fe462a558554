/*
 * Mounts a list with one mp3 file, taps it and follows the tap to playback. The element that plays
 * must be the same one that was loaded before the preview's address had arrived.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { texts } from '@/kit/text'
import { attachments } from '@/community/api/records/post'
import { getThreadPreviewUrl } from '@/community/api/attachments'
import { useInit } from '@/community/store'
import AttachmentList from './AttachmentList.vue'

vi.mock('@/community/api/attachments')

it('readies the sound of a preview within the tap, or an iPhone would refuse to start it later', async () => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ file_show_open: '1', tencent_video_is_open: '1' })
  vi.mocked(getThreadPreviewUrl).mockResolvedValue('/idle.mp3')
  // Spies on the prototype catch whichever element the component uses, and mock.contexts keeps
  // that element as the `this` of each call.
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const load = vi.spyOn(HTMLMediaElement.prototype, 'load').mockReturnValue()
  const files = attachments([{ id: 3, name: '怠速.mp3' }])
  const list = mount(AttachmentList, { props: { files, postId: '7' }, global: { plugins: [texts] } })

  void list.get('.link').trigger('click')
  // The click isn't awaited, so this sees just what the handler did synchronously. Had load waited
  // for the address, readied would be undefined and the last comparison would fail.
  const [readied] = load.mock.contexts
  await vi.waitFor(() => expect(play).toHaveBeenCalled())
  expect(play.mock.contexts[0]).toBe(readied)
})
