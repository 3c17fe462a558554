import { type Ref, watch } from 'vue'

/** Degrees by which a film is turned in full screen; left out, a wide one lies on its side. */
export type Turn = 0 | 90 | -90

export interface VideoControl {
  /** Rejects when the browser or the film refuses. */
  play(): Promise<void>
  pause(): void
  /** Back to the start. */
  stop(): void
  seek(seconds: number): void
  enterFullScreen(turn?: Turn): Promise<void>
  leaveFullScreen(): Promise<void>
}

const videos = new Map<string, VideoControl>()

/** Steers the `VideoView` with this id on whichever open page it is; without one nothing happens. */
export function videoControl(id: string): VideoControl {
  return {
    play: async () => videos.get(id)?.play(),
    pause: () => videos.get(id)?.pause(),
    stop: () => videos.get(id)?.stop(),
    seek: (seconds) => videos.get(id)?.seek(seconds),
    enterFullScreen: async (turn) => videos.get(id)?.enterFullScreen(turn),
    leaveFullScreen: async () => videos.get(id)?.leaveFullScreen(),
  }
}

/** Makes a video known by its id while its component lives. */
export function useVideoControl(
  id: () => string | undefined,
  video: Readonly<Ref<HTMLVideoElement | null>>,
  fullScreen: Pick<VideoControl, 'enterFullScreen' | 'leaveFullScreen'>,
): VideoControl {
  const control: VideoControl = {
    ...fullScreen,
    play: async () => video.value?.play(),
    pause: () => video.value?.pause(),
    stop() {
      control.pause()
      control.seek(0)
    },
    seek(seconds) {
      if (video.value) video.value.currentTime = seconds
    },
  }

  watch(
    id,
    (name, _, onCleanup) => {
      if (!name) return
      videos.set(name, control)
      onCleanup(() => {
        if (videos.get(name) === control) videos.delete(name)
      })
    },
    { immediate: true },
  )
  return control
}
