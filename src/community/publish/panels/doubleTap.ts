const DOUBLE_TAP_MS = 350
let tappedAt = -DOUBLE_TAP_MS

/** For a tap that takes away a row or a chip: by the second half of a double tap, another one has moved there. */
export function isDoubleTap({ timeStamp }: Event): boolean {
  const isSecondHalf = timeStamp > tappedAt && timeStamp - tappedAt < DOUBLE_TAP_MS
  if (!isSecondHalf) tappedAt = timeStamp
  return isSecondHalf
}
