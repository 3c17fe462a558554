import type Hls from 'hls.js'
import { type Ref, watch } from 'vue'

const SEGMENTED = /\.m3u8($|[?#])/i

/** Sets the video's source; an HLS stream goes through hls.js where the browser can't play it. */
export function useStream(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  address: Readonly<Ref<string | undefined>>,
  onFailure: (reason: unknown) => void,
): void {
  watch(
    [video, address],
    ([element, url], _, onCleanup) => {
      if (!element || !url) return
      if (!SEGMENTED.test(url) || element.canPlayType('application/vnd.apple.mpegurl')) {
        onCleanup(playFrom(element, url))
        return
      }
      const player = openPlayer(element, url, onFailure).catch((reason: unknown) => {
        onFailure(reason)
        return undefined
      })
      onCleanup(async () => (await player)?.destroy())
    },
    { flush: 'post', immediate: true },
  )
}

/**
 * After a failure a video refuses every start until it gets its address again. That happens once a start, since not
 * every browser then waits for the next tap before it loads.
 */
function playFrom(video: HTMLVideoElement, url: string): () => void {
  const { preload, autoplay } = video
  let isTried = true

  function renew(): void {
    if (!isTried) return
    isTried = false
    const { currentTime } = video
    Object.assign(video, { preload: 'none', autoplay: false, src: url })
    video.currentTime = currentTime
  }
  const onPlay = () => (isTried = true)

  video.addEventListener('error', renew)
  video.addEventListener('play', onPlay)
  video.src = url
  // Within the tap that opened it: an iPhone starts no sound by itself later.
  if (autoplay) video.play().catch(() => {})
  return () => {
    video.removeEventListener('error', renew)
    video.removeEventListener('play', onPlay)
    // The next video may start by itself again.
    Object.assign(video, { preload, autoplay })
    video.removeAttribute('src')
    video.load()
  }
}

async function openPlayer(
  element: HTMLVideoElement,
  url: string,
  onFailure: (reason: unknown) => void,
): Promise<Hls> {
  const { default: Player } = await import('hls.js/light')
  // Segments are fetched only once playback starts.
  const player = new Player({ autoStartLoad: element.autoplay || !element.paused })
  element.addEventListener('play', () => player.startLoad(), { once: true })
  player.on(Player.Events.ERROR, (_event, { fatal, error }) => {
    if (!fatal) return
    // Attached anew it is paused, and its next start loads it again and goes on where it was. That may fail again.
    const startPosition = element.currentTime || player.config.startPosition
    Object.assign(player.config, { autoStartLoad: false, startPosition })
    player.detachMedia()
    player.attachMedia(element)
    element.addEventListener('play', loadAgain, { once: true })
    onFailure(error)
  })
  player.loadSource(url)
  player.attachMedia(element)
  return player

  function loadAgain(): void {
    player.loadSource(url)
    player.startLoad()
  }
}
