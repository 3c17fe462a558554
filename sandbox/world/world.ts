import type { DataRecord } from '@/kit/data'
import { Random } from './random'

export interface WorldOptions {
  seed?: string
  /** Milliseconds or a date's text: the clock stands there until it is set again. */
  now?: number | string
}

/**
 * Everything that the stand-ins know. What a subject holds is made on first use by its `part`, mostly as
 * rules over the time that has passed, so that nothing needs a timer.
 */
export class World {
  readonly seed: string
  /** Overrides of any configuration key that an answer reads through `setting`. */
  readonly settings: DataRecord = {}
  /** How the back-ends are reached: "unsteady" answers come late and out of order. */
  network: 'fine' | 'unsteady' | 'down' = 'fine'
  private fixed: number | undefined
  private shift = 0
  private planned: { time: number; happen: () => void }[] = []

  constructor(options: WorldOptions = {}) {
    this.seed = options.seed ?? 'riders'
    this.setClock(options.now)
  }

  /** Stops the clock there; without a time it follows the real one again. */
  setClock(now?: number | string): void {
    this.shift = 0
    this.fixed = now === undefined ? undefined : new Date(now).getTime()
    if (Number.isNaN(this.fixed)) throw new Error(`Not a time: ${now}`)
  }

  advance(ms: number): void {
    this.shift += ms
  }

  get now(): number {
    return (this.fixed ?? Date.now()) + this.shift
  }

  /** Plans a change. It has happened when the first request after that time is answered. */
  later(ms: number, happen: () => void): void {
    this.planned.push({ time: this.now + ms, happen })
  }

  catchUp(): void {
    const isDue = ({ time }: { time: number }) => time <= this.now
    const due = this.planned.filter(isDue)
    this.planned = this.planned.filter((change) => !isDue(change))
    for (const { happen } of due) happen()
  }

  random(strand: string): Random {
    return new Random(`${this.seed}/${strand}`)
  }

  setting(key: string, standard: unknown): unknown {
    return key in this.settings ? this.settings[key] : standard
  }
}

const parts: ((world: World) => unknown)[] = []

/** One subject of the world: `const teams = part((world) => new Teams(world))`, then `teams(world)`. */
export function part<T>(create: (world: World) => T): (world: World) => T {
  const made = new WeakMap<World, { value: T }>()
  const get = (world: World): T => {
    let held = made.get(world)
    if (!held) made.set(world, (held = { value: create(world) }))
    return held.value
  }
  parts.push(get)
  return get
}

/** Makes every part that hasn't been used yet, and returns them all. */
export function makeAllParts(world: World): unknown[] {
  return parts.map((get) => get(world))
}
