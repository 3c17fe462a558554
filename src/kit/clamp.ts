/** The nearest number between the two limits; the lower one wins where they cross. */
export function clamp(number: number, least: number, most: number): number {
  return Math.max(least, Math.min(number, most))
}
