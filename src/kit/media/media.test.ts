/*
 * Exercises the media kit through mounted `PictureView` and `VideoView` components and through
 * players made by `audioPlayer`. Media events are dispatched by hand and `play`, `pause` and
 * `load` are spied on where a test depends on them, so that nothing has to be really played. The
 * spies record the element they were called on, which tells one video from another. The element
 * that sounded last is kept per module and outlives the test that started it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { releaseAddress, viewableAddress } from '@/kit/files'
import { audioPlayer, PictureView, videoControl, VideoView } from '.'

vi.mock('@/kit/files', () => ({
  // A path that starts with `_` has no direct address and must go through `viewableAddress`; any
  // other is used as it is.
  loadableAddress: (path: string) => (path.startsWith('_') ? undefined : path),
  viewableAddress: vi.fn(async (path: string) => `blob:${path}`),
  releaseAddress: vi.fn(),
}))

it('shows the newest picture and gives every address back', async () => {
  let answerLate = (_address: string) => {}
  // The first lookup stays open until the test answers it; later ones get the factory's answer.
  vi.mocked(viewableAddress).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))

  const view = mount(PictureView, { props: { src: '_doc/late.png' } })
  await view.setProps({ src: '_doc/new.png' })
  answerLate('blob:_doc/late.png')
  await flushPromises()
  expect(view.attributes('src')).toBe('blob:_doc/new.png')

  await view.setProps({ src: 'https://web/a.png' })
  expect(view.attributes('src')).toBe('https://web/a.png')
  view.unmount()
  // The late address was never shown, yet it must be given back too. Sorting leaves the order of
  // release open.
  expect(vi.mocked(releaseAddress).mock.calls.flat().filter(Boolean).sort()).toEqual([
    'blob:_doc/late.png',
    'blob:_doc/new.png',
  ])
})

it('steers a video by its id from anywhere while its page is open', async () => {
  const played = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const page = mount(VideoView, { props: { id: 'video-7-0', src: 'a.mp4' } })
  mount(VideoView, { props: { id: 'video-7-1', src: 'b.mp4' } })

  await videoControl('video-7-0').play()
  expect(played.mock.contexts).toEqual([page.get('video').element])
  page.unmount()
  // Unmounting took the id out of the registry, so this call reaches no element and the count
  // stays at one.
  await videoControl('video-7-0').play()
  expect(played).toHaveBeenCalledTimes(1)
})

it('starts a video in the tap that opens it', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const view = mount(VideoView, { props: { src: 'a.mp4', autoplay: true } })
  mount(VideoView, { props: { src: 'b.mp4' } })
  // Only one tick passes, so `play()` may not wait for an event of the video such as loaded
  // metadata.
  await nextTick()
  expect(play.mock.contexts).toEqual([view.get('video').element])
})

// Each row gives the position before the metadata arrives, `startAt`, and the position expected
// afterwards in a video of 10 seconds.
it.each([
  ['where it was sent, though it has played for a moment', 0.01, 6, 6],
  ['from its beginning if it was sent to its end', 0, 10, 0],
  ['where it was after a failure', 4, 6, 4],
])('starts a video %s', async (_, currentTime, startAt, expected) => {
  const video = mount(VideoView, { props: { src: 'a.mp4', startAt } }).get('video')
  Object.defineProperty(video.element, 'duration', { value: 10 })
  video.element.currentTime = currentTime
  await video.trigger('loadedmetadata')
  expect(video.element.currentTime).toBe(expected)
})

it('makes a video that failed ready for the next tap, without loading it over and over', async () => {
  const view = mount(VideoView, { props: { src: 'a.mp4', autoplay: true } })
  await flushPromises()
  const video = view.get('video')
  const renewed = vi.spyOn(video.element, 'src', 'set')
  await video.trigger('error')
  // No start came between the two errors, so `renew` finds `isTried` false and leaves the address
  // alone. The `play` event below allows one more renewal.
  await video.trigger('error')
  expect(renewed).toHaveBeenCalledTimes(1)
  expect(video.element).toMatchObject({ preload: 'none', autoplay: false })

  await video.trigger('play')
  await video.trigger('error')
  expect(renewed).toHaveBeenCalledTimes(2)

  // A new address runs the cleanup of `playFrom`, which puts back the `autoplay` that the failure
  // had switched off.
  await view.setProps({ src: 'b.mp4' })
  await flushPromises()
  expect(video.element.autoplay).toBe(true)
})

it('loads a stream that failed again at its next start, and goes on where it was', async () => {
  const player = {
    config: { startPosition: -1 },
    on: vi.fn(),
    loadSource: vi.fn(),
    startLoad: vi.fn(),
    attachMedia: vi.fn(),
    // Detaching rewinds this video, so the position has to be read before it.
    detachMedia: () => (video.element.currentTime = 0),
    destroy: vi.fn(),
  }
  // An arrow function can't be called with `new`. Since this one returns an object, `new Player()`
  // yields the shared `player`.
  function Player() {
    return player
  }
  // `doMock` isn't hoisted, but it comes in time because the library is imported only when a
  // stream opens.
  vi.doMock('hls.js/light', () => ({ default: Object.assign(Player, { Events: {} }) }))
  const view = mount(VideoView, { props: { src: 'a.m3u8' } })
  const video = view.get('video')
  await vi.waitFor(() => expect(player.attachMedia).toHaveBeenCalled())

  await video.trigger('play')
  video.element.currentTime = 40
  const fail = player.on.mock.calls[0]?.[1]
  fail('error', { fatal: false })
  await video.trigger('play')
  expect(player.loadSource).toHaveBeenCalledTimes(1)

  // The first failure stores 40 as `startPosition`. At the second the video stands at 0 after
  // detaching, so `0 || 40` keeps 40. Each reload has to wait for the `play` event.
  for (const tries of [1, 2]) {
    fail('error', { fatal: true })
    expect(player.loadSource).toHaveBeenCalledTimes(tries)
    await video.trigger('play')
    expect(player.loadSource).toHaveBeenCalledTimes(tries + 1)
    expect(player.config).toMatchObject({ startPosition: 40 })
  }
  expect(view.emitted('error')).toHaveLength(2)
})

it('takes no pause for a failure while a sound still loads', async () => {
  vi.spyOn(HTMLMediaElement.prototype, 'load').mockReturnValue()
  const start = vi.spyOn(HTMLMediaElement.prototype, 'play')

  // Browsers reject `play()` with an `AbortError` when a pause or a new load interrupts it. That
  // must not reach the caller, while a sound that can't be played must.
  start.mockRejectedValue(new DOMException('', 'AbortError'))
  await audioPlayer().play('a.mp3')
  start.mockRejectedValue(new DOMException('', 'NotSupportedError'))
  await expect(audioPlayer().play('a.mp3')).rejects.toThrow()
})

it('stops when its sound fails, and goes on where it was', async () => {
  const sound = new Audio()
  vi.stubGlobal('Audio', function () {
    return sound
  })
  // Loading rewinds an element, so the player has to remember the 40 seconds itself.
  vi.spyOn(sound, 'load').mockImplementation(() => void (sound.currentTime = 0))
  vi.spyOn(sound, 'play').mockResolvedValue()
  const player = audioPlayer()
  await player.play('a.mp3')
  sound.currentTime = 40
  const duration = vi.spyOn(sound, 'duration', 'get').mockReturnValue(60)
  Object.defineProperty(sound, 'paused', { value: false })
  sound.dispatchEvent(new Event('play'))
  expect(player.isPlaying).toBe(true)

  Object.defineProperty(sound, 'error', { value: {} })
  sound.dispatchEvent(new Event('error'))
  expect(player.isPlaying).toBe(false)

  // A reloaded sound has no duration until its metadata arrives; the player must go on reporting
  // 60 meanwhile. Another address starts from 0 instead.
  duration.mockReturnValue(NaN)
  await player.play('a.mp3')
  sound.dispatchEvent(new Event('emptied'))
  expect(player).toMatchObject({ position: 40, length: 60 })
  await player.play('b.mp3')
  sound.dispatchEvent(new Event('emptied'))
  expect(player).toMatchObject({ position: 0, length: 0 })
})

it('lets one recording sound at a time', () => {
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue()
  const [first, silent, last] = [false, true, false].map((muted) =>
    mount(VideoView, { props: { src: 'a.mp4', muted } }).get('video'),
  )
  void first?.trigger('play')
  void silent?.trigger('play')
  // The first start may have paused an element left over from an earlier test; only pauses caused
  // by the last video count.
  pause.mockClear()
  void last?.trigger('play')
  expect(pause.mock.contexts).toEqual([first?.element])
})
