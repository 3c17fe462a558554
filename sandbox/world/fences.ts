/*
 * Keeps at most one fence for a vehicle and works out when its ride crossed it. Nothing runs in
 * the background: saving a fence notes which side the vehicle is on, and a later request for
 * crossings replays the ride in two-second steps up to now, yielding each change of side.
 */
import { HOUR, SECOND } from './time'
import { distance, toPoint } from './town/town'
import type { Vehicle } from './vehicles'
import { part } from './world'

export interface Fence {
  areaId: string
  name: string
  carVin: string
  centerLng: number
  centerLat: number
  centerRadius: number
  state: number
}

interface Watch {
  fence: Fence
  /** The ride has been compared with the fence up to this time. */
  checkedUntil: number
  isInside: boolean
}

const REPORT_INTERVAL = 2 * SECOND

/** One fence a vehicle. */
class Fences {
  private readonly watches = new Map<Vehicle, Watch>()

  of(vehicle: Vehicle): Fence | undefined {
    return this.watches.get(vehicle)?.fence
  }

  save(vehicle: Vehicle, fence: Fence, now: number): void {
    this.watches.set(vehicle, { fence, checkedUntil: now, isInside: contains(fence, vehicle, now) })
  }

  /** Each time that a vehicle has crossed its fence since the last call. */
  *newCrossings(now: number): Generator<{ vehicle: Vehicle; time: number; hasEntered: boolean }> {
    for (const [vehicle, watch] of this.watches) {
      // The replay goes back an hour at most. After three hours without a call, the first two are
      // skipped.
      const start = Math.max(watch.checkedUntil, now - HOUR) + REPORT_INTERVAL
      for (let time = start; watch.fence.state && time <= now; time += REPORT_INTERVAL) {
        const isInside = contains(watch.fence, vehicle, time)
        if (isInside !== watch.isInside) yield { vehicle, time, hasEntered: isInside }
        // This runs only when the consumer asks for more, so one that stops at a crossing gets the
        // same crossing again next time.
        Object.assign(watch, { checkedUntil: time, isInside })
      }
    }
  }
}

function contains(
  { centerLng: lng, centerLat: lat, centerRadius }: Fence,
  { ride }: Vehicle,
  time: number,
): boolean {
  return distance(ride.at(time).point, toPoint({ lng, lat })) <= centerRadius
}

export const fences = part(() => new Fences())
