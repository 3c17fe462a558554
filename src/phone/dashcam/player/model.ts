import { type Camera, formatTimeOnly, type TabKey } from '../media/model'

/** What the player needs to know of a recording. */
export interface Playable {
  url: string
  name: string
  timeText: string
  durationMs: number
}

/** "FILE250101-123456F.TS" was recorded at 12:34:56; the names of emergency videos begin with "EMER". */
export function timeOfName(name: string): string {
  return /(?:FILE|EMER)\d{6}-(\d\d)(\d\d)(\d\d)/i.exec(name)?.slice(1).join(':') ?? formatTimeOnly(name)
}

export function cameraOf(name: string, tab: TabKey): Camera {
  return tab === 'rearVideo' || name.includes('/R/') || /R\.(TS|MP4)$/i.test(name) ? 'rear' : 'front'
}
