import { systemInfo } from '@/kit/system'

/** In px of the window. */
export interface EntryPosition {
  left: number
  top: number
}

/** The floating entry to the ride report. */
export const ENTRY = { width: 65, height: 67 }

const FIRST_MARGIN = 18
const MARGIN = 8
const BELOW_STATUS_BAR = 110

function room() {
  const { windowWidth, windowHeight, screenWidth, screenHeight, statusBarHeight } = systemInfo()
  const maxLeft = Math.max(0, (windowWidth || screenWidth || 375) - ENTRY.width)
  const maxTop = Math.max(0, (windowHeight || screenHeight || 667) - ENTRY.height)
  const usualTop = Math.min(maxTop, Math.max(0, (statusBarHeight || 0) + BELOW_STATUS_BAR))
  return { maxLeft, maxTop, usualTop }
}

export function firstRideReportEntryPos(): EntryPosition {
  const { maxLeft, usualTop } = room()
  return { left: Math.max(0, maxLeft - FIRST_MARGIN), top: usualTop }
}

/** Inside the window, wherever the entry was dropped. */
export function normalizeRideReportEntryPos(position: Partial<EntryPosition> = {}): EntryPosition {
  const { maxLeft, maxTop, usualTop } = room()
  const known = (value: number | undefined, otherwise: number) =>
    value !== undefined && Number.isFinite(value) ? value : otherwise
  const within = (value: number, most: number) => Math.min(most, Math.max(0, value))
  return {
    left: within(known(position.left, maxLeft - MARGIN), maxLeft),
    top: within(known(position.top, usualTop), maxTop),
  }
}
