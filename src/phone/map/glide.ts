import { clamp } from '@/kit/clamp'
import type { LngLat } from '@/phone/core/geo'

/** Positions arrive every few seconds; no animation takes longer. */
const MAX_GLIDE_MS = 3000
/** A longer move between two positions is a jump, not a ride. */
const MAX_GLIDE_METRES = 500
/** Nobody sees a shorter move glide, and a map full of markers would pay for it in every frame. */
const MIN_GLIDE_PX = 2
const EQUATOR_METRES_PER_PX_AT_ZOOM_0 = 156_543
const METRES_PER_DEGREE = 111_195

function isWorthGliding(from: LngLat, to: LngLat, zoom: number): boolean {
  // Exact enough for a ride of seconds, and far cheaper than a great circle for a map full of markers.
  const shrinking = Math.cos((to[1] * Math.PI) / 180)
  const metres = Math.hypot((to[0] - from[0]) * shrinking, to[1] - from[1]) * METRES_PER_DEGREE
  const metresPerPx = (EQUATOR_METRES_PER_PX_AT_ZOOM_0 * shrinking) / 2 ** zoom
  return metres <= MAX_GLIDE_METRES && metres >= MIN_GLIDE_PX * metresPerPx
}

/** Animates a marker to each new position at an even pace, until the next one is due. */
export function glide(move: (place: LngLat) => void, zoom: () => number) {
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
    if (!from || !isWorthGliding(from, place, zoom())) return show(place)

    frame = requestAnimationFrame(function step(now) {
      const share = clamp((now - start) / duration, 0, 1)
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
