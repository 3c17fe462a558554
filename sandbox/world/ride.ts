import type { Path, Point } from './town/town'

/** Metres a second on average; the waves below make it slower at corners and quicker in between. */
const PACE = 10.5

export interface Moment {
  point: Point
  heading: number
  /** Kilometres an hour. */
  speed: number
}

/** A round that a vehicle rides again and again while it is switched on. */
export class Ride {
  private ridden: number
  /** When it was switched on; undefined while it is off. */
  since: number | undefined
  /** When it was last switched off; 0 if never. */
  stoppedAt = 0

  constructor(
    private readonly path: Path,
    start: { seconds: number; since?: number },
  ) {
    this.ridden = start.seconds
    this.since = start.since
  }

  get moving(): boolean {
    return this.since !== undefined
  }

  start(now: number): void {
    this.since ??= now
  }

  stop(now: number): void {
    if (this.moving) this.stoppedAt = now
    this.ridden = this.seconds(now)
    this.since = undefined
  }

  metres(now: number): number {
    return metresAfter(this.seconds(now))
  }

  at(now: number): Moment {
    const speed = this.moving ? speedAfter(this.seconds(now)) : 0
    return { ...this.path.at(this.metres(now) % this.path.length), speed }
  }

  private seconds(now: number): number {
    return this.ridden + (this.since === undefined ? 0 : Math.max(0, now - this.since) / 1000)
  }
}

function metresAfter(seconds: number): number {
  return PACE * seconds + 60 * Math.sin(seconds / 14) + 20 * Math.sin(seconds / 5.3)
}

function speedAfter(seconds: number): number {
  return 3.6 * (PACE + (60 / 14) * Math.cos(seconds / 14) + (20 / 5.3) * Math.cos(seconds / 5.3))
}
