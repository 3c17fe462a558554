import { bus } from '@/kit/bus'
import { back, getCurrentPages } from '@/kit/pages'
import { configBaseUrl } from './appConfig'

declare module '@/kit/bus' {
  interface BusEvents {
    [name: `page:${string}`]: [value: unknown]
  }
}

let settle = (): void => {}

/** Resolves once the launch has loaded the init configuration and restored the stored login. Never rejects. */
export const onLaunched = new Promise<void>((resolve) => (settle = resolve))

export const isResolve = (): void => settle()

/** The URL of a static file on the back-end. */
export function getStaticFilePath(file: string): string {
  return `${configBaseUrl}public/frontend/${file}`
}

/** Goes back `delta` pages, by default to the first page. */
export async function goBackHomePage(delta = getCurrentPages().length - 1): Promise<void> {
  if (delta > 0) await back(delta)
}

const nameOf = (page: string, type: string): `page:${string}` => `page:${page}:${type}`

/** Events that are addressed to a page. */
export const event = {
  on: (page: string, type: string, handler: (value: unknown) => void) => bus.on(nameOf(page, type), handler),
  trigger: ({ type, page }: { type: string; page: string }, value?: unknown) =>
    bus.emit(nameOf(page, type), value),
}
