/** The same numbers for the same seed, each strand of the world on its own. */
export class Random {
  private state: number

  constructor(seed: string) {
    this.state = 2166136261
    for (const sign of seed) this.state = Math.imul(this.state ^ sign.charCodeAt(0), 16777619)
  }

  /** From 0 up to, not including, 1. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  between(low: number, high: number): number {
    return low + this.next() * (high - low)
  }

  /** A whole number, both ends included. */
  whole(low: number, high: number): number {
    return Math.floor(this.between(low, high + 1))
  }

  pick<T>(list: readonly T[]): T {
    const entry = list[Math.floor(this.next() * list.length)]
    if (entry === undefined) throw new Error('Nothing to pick from.')
    return entry
  }

  chance(share: number): boolean {
    return this.next() < share
  }

  shuffle<T>(list: readonly T[]): T[] {
    return list
      .map((entry) => ({ entry, order: this.next() }))
      .sort((one, other) => one.order - other.order)
      .map(({ entry }) => entry)
  }

  digits(count: number): string {
    return Array.from({ length: count }, () => this.whole(0, 9)).join('')
  }
}
