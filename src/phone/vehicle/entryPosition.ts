import { clamp } from '@/kit/clamp'
import { systemInfo } from '@/kit/system'

/** In px of the window. */
export interface EntryPosition {
  left: number
  top: number
}

/** The floating entry to the ride report. */
export const ENTRY_SIZE_PX = { width: 65, height: 67 }

const INITIAL_MARGIN_PX = 18
const MARGIN_PX = 8
const STATUS_BAR_GAP_PX = 110

function bounds() {
  const { windowWidth, windowHeight, screenWidth, screenHeight, statusBarHeight } = systemInfo()
  const maxLeft = Math.max(0, (windowWidth || screenWidth || 375) - ENTRY_SIZE_PX.width)
  const maxTop = Math.max(0, (windowHeight || screenHeight || 667) - ENTRY_SIZE_PX.height)
  const defaultTop = clamp((statusBarHeight || 0) + STATUS_BAR_GAP_PX, 0, maxTop)
  return { maxLeft, maxTop, defaultTop }
}

export function firstRideReportEntryPos(): EntryPosition {
  const { maxLeft, defaultTop } = bounds()
  return { left: Math.max(0, maxLeft - INITIAL_MARGIN_PX), top: defaultTop }
}

/** Clamps the position to the window; a missing coordinate gets its default. */
export function normalizeRideReportEntryPos(position: Partial<EntryPosition> = {}): EntryPosition {
  const { maxLeft, maxTop, defaultTop } = bounds()
  const known = (value: number | undefined, otherwise: number) =>
    value !== undefined && Number.isFinite(value) ? value : otherwise
  return {
    left: clamp(known(position.left, maxLeft - MARGIN_PX), 0, maxLeft),
    top: clamp(known(position.top, defaultTop), 0, maxTop),
  }
}
