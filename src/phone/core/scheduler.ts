import { Cancelled } from '@/kit/failure'

/** Runs tasks in the order they came, a few at a time. */
export class AsyncScheduler {
  private running = 0
  private waiting: { start: () => void; drop: () => void }[] = []

  constructor(private readonly limit = 2) {}

  add<T>(task: () => T | Promise<T>): Promise<T> {
    return new Promise<T>((resolve, reject) => {
      const start = async () => {
        try {
          resolve(await task())
        } catch (reason) {
          reject(reason)
        }
        this.running--
        this.pump()
      }
      this.waiting.push({ start, drop: () => reject(new Cancelled()) })
      this.pump()
    })
  }

  /** Drops the tasks that haven't started; their promises reject with `Cancelled`. */
  clear(): void {
    for (const { drop } of this.waiting.splice(0)) drop()
  }

  private pump(): void {
    while (this.running < this.limit) {
      const next = this.waiting.shift()
      if (!next) return
      this.running++
      next.start()
    }
  }
}

/** @public */
export const globalParallelTask = new AsyncScheduler()
