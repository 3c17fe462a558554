import { watch } from 'vue'
import { onHide } from '@/kit/pages'
import { useVideos } from '@/community/store'

/**
 * Lets one video or voice clip play at a time. Call the returned function before playing: every other player then
 * pauses, as this one does when its page is hidden.
 */
export function usePlayback(playerId: () => string, pause: () => void): () => void {
  const videos = useVideos()
  watch(
    () => videos.videoUniqueStr === playerId(),
    (isCurrent) => isCurrent || pause(),
  )
  onHide(pause)
  return () => videos.setVideoUniqueStr(playerId())
}

/** 75 → "1:15". */
export function formatTime(seconds: number): string {
  const whole = Math.floor(seconds)
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}
