import dayjs from 'dayjs'
import { DAY, HOUR, MINUTE } from './time'
import { part, type World } from './world'

export type Lens = 'front' | 'rear'

export interface Recording {
  /** The path on the memory card, such as "Normal/F/FILE250601-083000F.TS". */
  path: string
  lens: Lens
  property: 'Normal' | 'Event'
  time: number
  /** Which of the sample clips it shows. */
  clip: number
}

export const CLIP_COUNT = 6
export const HOTSPOT = { ssid: 'LF-DVR-7A3C', password: 'ride2gether' }
export const FACTORY_SETTINGS = { gsr: 'MEDIUM', loopRecord: 'ON', duration: '1' }

const RECORDINGS_PER_RIDE = 6
const EVENT_EVERY = 7
/** The rides take turns. Each has the clips whose light suits its hour. */
const MORNING = { hour: 9, clips: [0, 1, 3] }
const RIDES = [MORNING, { hour: 17, clips: [2, 4] }, MORNING, { hour: 21, clips: [5] }]

/** A dash cam with its memory card. */
export class Dashcam {
  isOn = true
  lenses: Lens[] = ['front', 'rear']
  knowsPlayback = true
  downloads: 'fine' | 'refused' | 'slow' | 'empty' | 'huge' = 'fine'
  /** The properties that the app switches; `recordStatus` is "OPEN" while the camera records. */
  readonly properties: Record<string, string> = {
    recordStatus: 'OPEN',
    Playback: 'exit',
    ...FACTORY_SETTINGS,
  }
  /** Newest first. */
  recordings: Recording[] = []

  constructor(private readonly world: World) {
    this.fill(24)
  }

  /** Fills the card with one ride a day, `count` recordings for each lens. */
  fill(count: number): void {
    const random = this.world.random('dashcam')
    const today = dayjs(this.world.now).startOf('day').valueOf()
    let time = 0
    this.recordings = Array.from({ length: count }).flatMap((_, index) => {
      const daysAgo = 1 + Math.floor(index / RECORDINGS_PER_RIDE)
      const { hour, clips } = RIDES[(daysAgo - 1) % RIDES.length] ?? MORNING
      const clipAt = (place: number) => clips[place % clips.length] ?? 0
      if (index % RECORDINGS_PER_RIDE === 0)
        time = today - daysAgo * DAY + hour * HOUR + random.whole(0, HOUR)
      time -= MINUTE
      const properties = index % EVENT_EVERY === 2 ? (['Normal', 'Event'] as const) : (['Normal'] as const)
      return properties.flatMap((property) => [
        recording('front', property, time, clipAt(index)),
        recording('rear', property, time, clipAt(index + 1)),
      ])
    })
  }
}

function recording(lens: Lens, property: Recording['property'], time: number, clip: number): Recording {
  const side = lens === 'front' ? 'F' : 'R'
  const name = `${property === 'Event' ? 'EMER' : 'FILE'}${dayjs(time).format('YYMMDD-HHmmss')}${side}.TS`
  return { path: `${property}/${side}/${name}`, lens, property, time, clip }
}

export const dashcam = part((world) => new Dashcam(world))
