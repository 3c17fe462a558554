import { type Owner, runFor } from './current'

/** The handlers of one event, which run for their owner; one that throws doesn't stop the others. */
export class HookList<Values extends unknown[] = [], Result = unknown> {
  private readonly handlers = new Set<(...values: Values) => Result>()

  constructor(private readonly owner?: Owner) {}

  add(handler: (...values: Values) => Result): () => void {
    this.handlers.add(handler)
    return () => this.handlers.delete(handler)
  }

  run(...values: Values): Result[] {
    return [...this.handlers].flatMap((handler) => this.runOne(handler, ...values))
  }

  /** Asks one after the other, the newest first, until one answers false. */
  allows(...values: Values): boolean {
    const newestFirst = [...this.handlers].reverse()
    return newestFirst.every((handler) => this.runOne(handler, ...values)[0] !== false)
  }

  /** Answers nothing when it throws. */
  runOne(handler: (...values: Values) => Result, ...values: Values): Result[] {
    try {
      return [runFor(this.owner, () => handler(...values))]
    } catch (reason) {
      reportError(reason)
      return []
    }
  }
}
