/*
 * Makes up rides from their index alone, so a page has the same numbers whenever it is loaded.
 */
import { delay } from '@/kit/delay'
import { say } from './sample'

export interface SampleRide {
  id: number
  road: string
  kilometres: number
  minutes: number
}

const ROADS = [
  ['滨江大道', 'Riverside Road'],
  ['云顶山观景台', 'Cloud Peak lookout'],
  ['老城环线，经过菜市场和三座石桥', 'The old town loop, past the market and over three stone bridges'],
  ['梅岭弯道', 'Plum Ridge bends'],
  ['海边公路', 'The coast road'],
] as const

const ALL = 2000

/** Returns a loader of sample rides that is as slow as a back-end. `fault` picks the pages that fail. */
export function sampleRides(options: { all?: number; fault?: (page: number) => boolean } = {}) {
  const { all = ALL, fault = () => false } = options
  return async (page: number, size: number) => {
    await delay(300)
    if (fault(page)) throw new Error(say('网络不太好，请稍后再试。', 'The network is weak. Try again later.'))
    const first = (page - 1) * size
    // With 25 rides and size 10, page 3 starts at 20 and gets 5 rows. Past the end the length is
    // negative, which `Array.from` treats as 0.
    const rows = Array.from({ length: Math.min(size, all - first) }, (_, index) => rideOf(first + index))
    return { rows, total: all }
  }
}

function rideOf(index: number): SampleRide {
  // Steps of 7 through five roads give 0, 2, 4, 1, 3, so neighbours differ.
  const [chinese, english] = ROADS[(index * 7) % ROADS.length] ?? ROADS[0]
  // Ranges from 6 to 195: index 5 gives 191, index 6 gives 38.
  const kilometres = 6 + ((index * 37) % 190)
  return { id: index + 1, road: say(chinese, english), kilometres, minutes: Math.round(kilometres * 1.7) }
}
