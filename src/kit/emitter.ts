export type Handler = (...values: unknown[]) => void

/** Named events with any number of listeners; a listener that throws doesn't stop the others. */
export class Emitter {
  private readonly handlers = new Map<string, Set<Handler>>()

  on(name: string, handler: Handler): () => void {
    const known = this.handlers.get(name) ?? new Set<Handler>()
    this.handlers.set(name, known.add(handler))
    return () => known.delete(handler)
  }

  emit(name: string, ...values: unknown[]): void {
    for (const handler of [...(this.handlers.get(name) ?? [])]) {
      try {
        handler(...values)
      } catch (reason) {
        reportError(reason)
      }
    }
  }
}
