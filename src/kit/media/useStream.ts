import type Hls from 'hls.js'
import { type Ref, watch } from 'vue'

const SEGMENTED = /\.m3u8($|[?#])/i

/** Gives a film to its element; a segmented one through a player of its own where the browser has none. */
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
        element.src = url
        onCleanup(() => {
          element.removeAttribute('src')
          element.load()
        })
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

async function openPlayer(
  element: HTMLVideoElement,
  url: string,
  onFailure: (reason: unknown) => void,
): Promise<Hls> {
  const { default: Player } = await import('hls.js/light')
  // The film itself is fetched once somebody plays it.
  const player = new Player({ autoStartLoad: element.autoplay || !element.paused })
  element.addEventListener('play', () => player.startLoad(), { once: true })
  player.on(Player.Events.ERROR, (_event, { fatal, error }) => {
    if (fatal) onFailure(error)
  })
  player.loadSource(url)
  player.attachMedia(element)
  return player
}
