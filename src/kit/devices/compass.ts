import { WITH_STAND_INS } from '@/kit/standIns'
import { simulatedPosition } from './position'
import { simulation } from './simulation'

const INTERVAL_MS = 200

/** Simulates a rider who stands still and looks around. */
function headingNow(): number {
  const { movement } = simulation.position
  const heading = movement === 'still' ? 40 + 30 * Math.sin(Date.now() / 4000) : simulatedPosition().heading
  return Math.round(heading)
}

/** True heading in degrees, every 200 ms; never without a compass. */
export function watchCompass(listener: (heading: number) => void): () => void {
  if (!WITH_STAND_INS) return () => {}
  const timer = setInterval(() => listener(headingNow()), INTERVAL_MS)
  return () => clearInterval(timer)
}
