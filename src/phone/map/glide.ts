import { distance, type LngLat } from '@/phone/core/geo'

/** Positions arrive every few seconds; no animation takes longer. */
const MAX_GLIDE_MS = 3000
/** A longer move between two positions is a jump, not a ride. */
const MAX_GLIDE_METRES = 500

/** Animates a marker to each new position at an even pace, until the next one is due. */
export function glide(move: (place: LngLat) => void) {
  let shown: LngLat | undefined
  let goal: LngLat | undefined
  let since = 0
  let frame = 0

  function to(place: LngLat): void {
    if (goal?.[0] === place[0] && goal[1] === place[1]) return
    goal = place
    const from = shown
    const start = performance.now()
    const duration = Math.min(MAX_GLIDE_MS, start - since)
    since = start
    cancelAnimationFrame(frame)
    if (!from || distance(from, place, { units: 'meters' }) > MAX_GLIDE_METRES) return show(place)

    frame = requestAnimationFrame(function step(now) {
      const share = Math.min(1, Math.max(0, (now - start) / duration))
      show([from[0] + (place[0] - from[0]) * share, from[1] + (place[1] - from[1]) * share])
      if (share < 1) frame = requestAnimationFrame(step)
    })
  }

  function show(place: LngLat): void {
    shown = place
    move(place)
  }

  return { to, stop: () => cancelAnimationFrame(frame) }
}
