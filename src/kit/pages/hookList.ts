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

  /** Runs the handlers, newest first, and stops at the first that returns false. */
  allows(...values: Values): boolean {
    const newestFirst = [...this.handlers].reverse()
    return newestFirst.every((handler) => this.runOne(handler, ...values)[0] !== false)
  }

  /** Returns the result in a list, which is empty if the handler throws. */
  runOne(handler: (...values: Values) => Result, ...values: Values): Result[] {
    try {
      return [runFor(this.owner, () => handler(...values))]
    } catch (reason) {
      reportError(reason)
      return []
    }
  }
}
