/*
 * Checks what the pickers return, leave out or reject when the simulated phone hands them prepared
 * files. Each test puts temporary files into `simulation.picker` and calls a picker. The feedback
 * module is mocked, so toasts and loading masks can be observed and the dialogs answer as a test
 * dictates.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { choose, confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { toTemporaryPath } from '@/kit/files'
import { chooseFile, chooseImages, chooseVideo } from './pickers'
import { resetPhone, simulation } from './simulation'

vi.mock('@/kit/feedback')

/**
 * The default content is five bytes long, which is where the expected `size: 5` comes from.
 */
const put = (name: string, type: string, bytes = 'bytes') =>
  toTemporaryPath(new File([bytes], name, { type }))

beforeEach(() => {
  resetPhone()
  // Granted in advance, so no permission prompt holds up the album.
  simulation.permissions.album = 'granted'
})

it('takes no more and nothing else than was asked for, and says what it leaves out', async () => {
  const files = [
    await put('a.pdf', 'application/pdf'),
    await put('b.png', 'image/png'),
    await put('c.png', 'image/png'),
  ]
  simulation.picker = { answer: 'files', files }
  // Two pictures compete for one place: the first stays, the other is reported. The PDF is dropped
  // too, yet there is just one toast.
  expect(await chooseImages({ count: 1, from: ['album'] })).toMatchObject([{ name: 'b.png', size: 5 }])
  expect(toast).toHaveBeenCalledExactlyOnceWith('最多只能选择1个，其余未添加')
  // The extension is matched whatever its case, and a count above the number of matches does no
  // harm.
  expect(await chooseFile({ extensions: ['PDF'], count: 9 })).toMatchObject([{ name: 'a.pdf' }])
  // When nothing fits, the picker rejects with code 3 instead of resolving with an empty list.
  await expect(chooseFile({ extensions: ['zip'] })).rejects.toMatchObject({ code: 3 })

  simulation.picker.answer = 'cancel'
  await expect(chooseImages({ from: ['album'] })).rejects.toBeInstanceOf(Cancelled)
})

it('leaves out a picture that the browser cannot read, and keeps the others', async () => {
  const unreadable = await put('a.heic', 'image/heic', 'Exif')
  const empty = await put('d.png', 'image/png', '')
  // The bad files stand between the good ones, which shows that the rest keep their order.
  const files = [await put('b.png', 'image/png'), unreadable, empty, await put('c.png', 'image/png')]
  simulation.picker = { answer: 'files', files }
  expect(await chooseImages({ from: ['album'] })).toMatchObject([{ name: 'b.png' }, { name: 'c.png' }])
  expect(toast).toHaveBeenLastCalledWith('不支持该文件类型')

  // With no readable picture left, the call fails rather than returning an empty list.
  simulation.picker.files = [unreadable]
  await expect(chooseImages({ from: ['album'] })).rejects.toMatchObject({ code: 3 })
})

it('takes a video that the browser cannot play, but none without content', async () => {
  // Any element that is given an `onerror` handler has it called at once, so loading the video
  // fails immediately. The video is still accepted, with 0 seconds as its length.
  const fails = vi.spyOn(HTMLElement.prototype, 'onerror', 'set')
  fails.mockImplementation((report) => report?.(''))
  vi.mocked(choose).mockResolvedValue(1)
  simulation.picker = { answer: 'files', files: [await put('a.mp4', 'video/mp4')] }
  expect(await chooseVideo()).toMatchObject({ name: 'a.mp4', size: 5, seconds: 0 })

  simulation.picker.files = [await put('b.mp4', 'video/mp4', '')]
  await expect(chooseVideo()).rejects.toMatchObject({ code: 3 })
  // The setter sits on a prototype that all HTML elements share, so the spy would otherwise affect
  // later tests.
  fails.mockRestore()
})

it('holds the page back until the pictures are ready to be sent', async () => {
  simulation.picker = { answer: 'files', files: [await put('a.png', 'image/png')] }
  const hide = vi.fn()
  vi.mocked(loadingHider).mockReturnValueOnce(hide)
  // Left pending on purpose: the mask has to be seen before the pictures are ready, and hidden
  // once after that.
  const picking = chooseImages({ from: ['album'] })
  await vi.waitFor(() => expect(showLoading).toHaveBeenLastCalledWith('', { mask: true }))
  expect(hide).not.toHaveBeenCalled()
  await picking
  expect(hide).toHaveBeenCalledOnce()
})

it('asks for another tap where the browser would ignore the request', async () => {
  // Imitates a page without a recent tap, where the picker must first ask through `confirm`. The
  // mocked answer is no, so the choice ends as cancelled.
  vi.stubGlobal('navigator', { userActivation: { isActive: false } })
  vi.mocked(confirm).mockResolvedValue(false)
  await expect(chooseFile()).rejects.toBeInstanceOf(Cancelled)
  expect(confirm).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})
