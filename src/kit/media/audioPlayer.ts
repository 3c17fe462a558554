import { getCurrentScope, onScopeDispose, reactive } from 'vue'
import { releaseAddress, viewableAddress } from '@/kit/files'
import { soundAlone } from './soleSound'

export interface AudioPlayer {
  readonly isPlaying: boolean
  /** Seconds. */
  readonly position: number
  /** Seconds; 0 until it is known. */
  readonly length: number
  /** Resumes, or starts the recording at `path`. Rejects when the browser refuses or can't play it. */
  play(path?: string): Promise<void>
  pause(): void
  /** Pauses and rewinds. */
  stop(): void
  seek(seconds: number): void
  close(): void
}

/** The browser rejects a start that a pause interrupts while the sound still loads. */
function unlessPaused(reason: unknown): void {
  if (!(reason instanceof DOMException && reason.name === 'AbortError')) throw reason
}

/** Plays one recording at a time; its state is reactive. It stops when its component unmounts. */
export function audioPlayer(onEnd?: () => void): AudioPlayer {
  const sound = new Audio()
  let current: string | undefined

  const player = reactive({
    isPlaying: false,
    position: 0,
    length: 0,

    async play(path = current) {
      if (path !== current) await load(path)
      // After a failure it goes on where it was.
      else if (sound.error) await load(path, sound.currentTime)
      if (path === current) await sound.play().catch(unlessPaused)
    },
    pause: () => sound.pause(),
    stop() {
      sound.pause()
      player.seek(0)
    },
    seek(seconds: number) {
      sound.currentTime = seconds
    },
    close: () => void load(undefined),
  })

  async function load(path: string | undefined, startAt = 0): Promise<void> {
    if (path !== current) player.length = 0
    current = path
    releaseAddress(sound.src)
    sound.removeAttribute('src')
    sound.load()
    const address = path && (await viewableAddress(path))
    if (!address) return
    if (path === current) Object.assign(sound, { src: address, currentTime: startAt })
    else releaseAddress(address)
  }

  function follow(): void {
    // A sound that can't be loaded doesn't count as paused.
    player.isPlaying = !sound.paused && !sound.error
    player.position = sound.currentTime
    // Loading anew after a failure, the sound has no length for a while, but still its place in it.
    if (Number.isFinite(sound.duration)) player.length = sound.duration
  }
  for (const event of [
    'play',
    'pause',
    'timeupdate',
    'seeked',
    'durationchange',
    'emptied',
    'ended',
    'error',
  ]) {
    sound.addEventListener(event, follow)
  }
  sound.addEventListener('play', soundAlone)
  if (onEnd) sound.addEventListener('ended', onEnd)
  if (getCurrentScope()) onScopeDispose(player.close)
  return player
}
