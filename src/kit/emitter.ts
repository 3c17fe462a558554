export type Handler<Values extends unknown[] = unknown[]> = (...values: Values) => void

/** Calls a listener. An error that it throws is reported and doesn't stop the other listeners. */
export function callListener<Values extends unknown[]>(handler: Handler<Values>, ...values: Values): void {
  try {
    handler(...values)
  } catch (reason) {
    reportError(reason)
  }
}

/** Named events with any number of listeners. */
export class Emitter<Events extends Record<string, unknown[]>> {
  private readonly handlers: { [Name in keyof Events]?: Set<Handler<Events[Name]>> } = {}

  on<Name extends keyof Events>(name: Name, handler: Handler<Events[Name]>): () => void {
    const known = (this.handlers[name] ??= new Set())
    known.add(handler)
    return () => known.delete(handler)
  }

  emit<Name extends keyof Events>(name: Name, ...values: Events[Name]): void {
    for (const handler of [...(this.handlers[name] ?? [])]) callListener(handler, ...values)
  }
}
