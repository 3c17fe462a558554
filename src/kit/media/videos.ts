import { type Ref, watch } from 'vue'

/** Rotation in full screen, in degrees; a wide video is rotated by default. */
export type Turn = 0 | 90 | -90

export interface VideoControl {
  /** Rejects when the browser blocks playback or can't play the video. */
  play(): Promise<void>
  pause(): void
  /** Pauses and rewinds. */
  stop(): void
  seek(seconds: number): void
  enterFullScreen(turn?: Turn): Promise<void>
  leaveFullScreen(): Promise<void>
}

const videos = new Map<string, VideoControl>()

/** Controls the `VideoView` with this id on whichever open page it is; without one nothing happens. */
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

/** Registers a video under its id while its component is mounted. */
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
