/*
 * Checks the cover's way from picking through cropping to uploading, above all what happens when
 * the member gives up while a step is still running. Requests and picture work are mocked, and
 * some promises are settled by hand to fix the order of events.
 */
import { expect, it, vi } from 'vitest'
import { confirm, toast } from '@/kit/feedback'
import { pictureInfo } from '@/kit/files'
import { cropPicture } from '@/kit/media'
import { sendPicture } from '@/community/api/uploads'
import { Refused } from '@/community/core/http'
import '@/community/core/texts'
import { useCrop } from './useCrop'

vi.mock('@/kit/feedback')
vi.mock('@/kit/files', () => ({ pictureInfo: vi.fn(async () => ({ width: 300, height: 200 })) }))
vi.mock('@/kit/media')
vi.mock('@/community/api/uploads')

it.each([
  ['takes an uploaded cover', false, 1],
  ['drops a cover that was given up while it was uploaded', true, 0],
])('%s', async (_, isGivenUp, covers) => {
  // A promise's executor runs at once, so `answer` is the real resolver before the upload starts,
  // and the test decides when the upload ends.
  let answer = (_stored: { id: string; path: string }): void => {}
  vi.mocked(cropPicture).mockResolvedValue('cropped.png')
  vi.mocked(sendPicture).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const onUploaded = vi.fn()
  const cover = useCrop(onUploaded)

  await cover.open({ path: 'road.png' })
  await cover.crop({ x: 0, y: 0, width: 160, height: 90 })
  const sent = cover.upload()
  // Closing empties `cropped`, which then differs from the 'cropped.png' that the upload
  // remembers, so its answer is dropped.
  if (isGivenUp) cover.close()
  answer({ id: '1', path: 'cover.png' })
  await sent
  expect(onUploaded).toHaveBeenCalledTimes(covers)
})

it('uploads a picture that was cropped again at once, and says nothing of the upload that was given up', async () => {
  let fail = (_reason: unknown): void => {}
  vi.mocked(sendPicture)
    .mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
    .mockResolvedValueOnce({ id: '2', path: 'cover.png' })
  vi.mocked(cropPicture).mockResolvedValueOnce('first.png').mockResolvedValueOnce('second.png')
  const onUploaded = vi.fn()
  const cover = useCrop(onUploaded)
  await cover.open({ path: 'road.png' })
  await cover.crop({ x: 0, y: 0, width: 160, height: 90 })
  const givenUp = cover.upload()
  // Going back to the cropping empties the preview but keeps the picture. The next upload runs
  // under 'second.png' instead of 'first.png', so it needn't wait for the first.
  cover.cropped.value = ''
  await cover.crop({ x: 10, y: 0, width: 160, height: 90 })
  await cover.upload()
  expect(onUploaded).toHaveBeenCalledWith(expect.objectContaining({ cropLocalImg: 'second.png' }))

  // The first upload fails only now, after the second has succeeded. It finds its preview gone and
  // ends as cancelled, without a message.
  fail({ code: -1, message: '网络连接失败' })
  await givenUp
  expect(toast).not.toHaveBeenCalledWith(expect.objectContaining({ text: '网络连接失败' }))
})

it('shows no preview of a picture that was given up while it was cropped', async () => {
  const cover = useCrop(vi.fn())
  await cover.open({ path: 'road.png' })
  const cut = cover.crop({ x: 0, y: 0, width: 160, height: 90 })
  // The crop remembers the picture it began with and finds another value when it is done, so its
  // result is left out.
  cover.close()
  await cut
  // Opening doesn't empty the preview itself, so a late result would still show here.
  await cover.open({ path: 'hill.png' })
  expect(cover.cropped.value).toBe('')
})

it('says in the language of the app that a picture is unreadable', async () => {
  // The browser's own English message must be replaced by the app's text.
  vi.mocked(pictureInfo).mockRejectedValueOnce(new DOMException('The source image cannot be decoded.'))
  await useCrop(vi.fn()).open({ path: 'road.heic' })
  expect(toast).toHaveBeenLastCalledWith(expect.objectContaining({ text: '图片读取失败' }))
})

it('names what a cover was refused for, also where no automatic audit says so', async () => {
  const data = { info: '疑似广告', word: '加微信', is_ai: 0 }
  vi.mocked(cropPicture).mockResolvedValue('cropped.png')
  vi.mocked(sendPicture).mockRejectedValue(
    new Refused({
      statusCode: 200,
      data: { code: 400, msg: 'error', data },
      header: {},
      config: { url: '' },
    }),
  )
  const cover = useCrop(vi.fn())
  await cover.open({ path: 'road.png' })
  await cover.crop({ x: 0, y: 0, width: 160, height: 90 })
  await cover.upload()
  // The dialog joins the reason in `info` with the offending `word`, although `is_ai` is 0.
  expect(confirm).toHaveBeenCalledWith(
    expect.objectContaining({ content: expect.stringContaining('疑似广告“加微信”') }),
  )
  // A failure never reaches the closing step, so the same preview can be sent again.
  expect(cover.cropped.value).toBe('cropped.png')
})
