const DOUBLE_TAP_MS = 350
let removedAt = -DOUBLE_TAP_MS

/** For a tap that removes a row or a chip: by the second half of a double tap, the next one has moved there. */
export function isDoubleTap({ timeStamp }: Event): boolean {
  const isSecondHalf = timeStamp > removedAt && timeStamp - removedAt < DOUBLE_TAP_MS
  if (!isSecondHalf) removedAt = timeStamp
  return isSecondHalf
}
