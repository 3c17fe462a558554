/*
 * Builds events for single pages on the shared bus by putting page and type into the name.
 */
import { bus } from '@/kit/bus'

declare module '@/kit/bus' {
  interface BusEvents {
    [name: `page:${string}`]: [value: unknown]
  }
}

/**
 * Page 'a' and type 'b' give 'page:a:b'.
 */
const nameOf = (page: string, type: string): `page:${string}` => `page:${page}:${type}`

/** Events that are addressed to a page. */
export const event = {
  on: (page: string, type: string, handler: (value: unknown) => void) => bus.on(nameOf(page, type), handler),
  trigger: ({ type, page }: { type: string; page: string }, value?: unknown) =>
    bus.emit(nameOf(page, type), value),
}
