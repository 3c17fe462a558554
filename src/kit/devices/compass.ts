import { riderNow } from './position'
import { simulation } from './simulation'

const EVERY = 200

/** A person on the spot looks around now and then. */
function headingNow(): number {
  const { movement } = simulation.position
  const heading = movement === 'still' ? 40 + 30 * Math.sin(Date.now() / 4000) : riderNow().heading
  return Math.round(heading)
}

/** True heading in degrees, every 200 ms. */
export function watchCompass(listener: (heading: number) => void): () => void {
  const timer = setInterval(() => listener(headingNow()), EVERY)
  return () => clearInterval(timer)
}
