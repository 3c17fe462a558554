/** Limits a number to a range. If the limits cross, the lower one wins. */
export function clamp(number: number, min: number, max: number): number {
  return Math.max(min, Math.min(number, max))
}
