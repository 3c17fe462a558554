/*
 * Tests the cropper from the choice of a picture to the upload event. The device, feedback, file
 * and media modules are mocked, while the texts are the real ones, so messages are compared word
 * for word in Chinese. The choice is tested through `chooseImage`, with a picture that can't be
 * read; the cropping starts from a `src` and a `done` event sent by the mocked crop view.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { chooseImages } from '@/kit/devices'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { pictureInfo } from '@/kit/files'
import { cropPicture } from '@/kit/media'
import CropView from '@/kit/media/crop/CropView.vue'
import { closeLayer } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { texts } from '@/kit/text'
import '../texts'
import VexaCropper from './VexaCropper.vue'

// The camera permission is refused throughout, which matters just for the Android camera row
// below.
vi.mock('@/kit/devices', () => ({ chooseImages: vi.fn(), ensureChooseImagePermission: async () => false }))
vi.mock('@/kit/feedback', () => ({ showLoading: vi.fn(), hideLoading: vi.fn(), toast: vi.fn() }))
vi.mock('@/kit/files', () => ({ pictureInfo: vi.fn() }))
vi.mock('@/kit/media', () => ({ scalePicture: async (path: string) => path, cropPicture: vi.fn() }))
vi.mock('@/kit/media/crop/CropView.vue', () => ({ default: { render: () => null } }))
vi.mock('@/kit/system', () => ({ systemInfo: vi.fn(() => ({ os: 'ios' })) }))

const MB = 1024 * 1024

async function choose(source: 'album' | 'camera', size = 1): Promise<void> {
  vi.mocked(chooseImages).mockResolvedValue([{ path: 'a.jpg', name: 'a.jpg', size }])
  // Reading fails after the size check, so the message for an unreadable picture also shows that
  // the size was accepted.
  vi.mocked(pictureInfo).mockRejectedValue(new Error('This is no picture.'))
  await mount(VexaCropper).vm.chooseImage(source)
  await flushPromises()
}

const UNREADABLE = '无法读取这张图片'

it('takes the indicator down and says why when a picture cannot be read', async () => {
  await choose('album')
  expect(showLoading).toHaveBeenCalledOnce()
  expect(hideLoading).toHaveBeenCalledOnce()
  expect(toast).toHaveBeenCalledWith(UNREADABLE)
})

// The limit itself is already too large: 5 MB is refused on iOS, one byte less goes on to the
// reading. Android takes even 9 MB, but asks for the camera permission first.
it.each<['ios' | 'android', 'album' | 'camera', number, string]>([
  ['ios', 'album', 5 * MB, '图片大小不能超过5M，当前大小5.00M'],
  ['ios', 'album', 5 * MB - 1, UNREADABLE],
  ['android', 'album', 9 * MB, UNREADABLE],
  ['android', 'camera', 1, '未获得相机权限'],
])('on %s the %s gives a picture of %i bytes: %s', async (os, source, size, message) => {
  // The current answer is spread before the new one is set, so just `os` changes.
  vi.mocked(systemInfo).mockReturnValue({ ...systemInfo(), os })
  await choose(source, size)
  expect(toast).toHaveBeenLastCalledWith(message)
})

it.each([
  ['a picture that is done', false],
  ['none that was given up while it was being cropped', true],
])('hands over %s', async (_, isGivenUp) => {
  vi.mocked(pictureInfo).mockResolvedValue({ path: 'a.jpg', width: 4, height: 3 })
  vi.mocked(cropPicture).mockImplementation(async () => {
    // Closes the layer while the crop is still running, so the result arrives after the picture
    // was given up and must not be emitted.
    if (isGivenUp) closeLayer()
    return 'cropped.png'
  })
  const cropper = mount(VexaCropper, { props: { src: 'a.jpg' }, global: { plugins: [texts] } })
  // The crop view appears only once the picture has been read. Until then `getComponent` or the
  // emit throws, and `waitFor` tries again.
  await vi.waitFor(() =>
    cropper.getComponent(CropView).vm.$emit('done', { x: 0, y: 0, width: 1, height: 1 }, 400),
  )
  await flushPromises()
  expect(cropper.emitted('uploadImg')).toEqual(isGivenUp ? undefined : [['cropped.png']])
  cropper.unmount()
})
