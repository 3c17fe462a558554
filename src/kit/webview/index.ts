import type { HostInfo } from '@/kit/system'
import { distantPhone } from './distantPhone'

/** What `WebView.vue` offers through its reference. */
export interface WebViewHandle {
  /**
   * Runs a named function of the document; one that has none gets a window event of that name, and the answer is
   * false. Only for documents of our own origin.
   */
  call(hook: string, ...data: unknown[]): boolean
  /** Gives the document a function under this name, also after it loads anew. */
  define(name: string, run: (...data: unknown[]) => void): void
  canGoBack(): boolean
  back(): void
  reload(): void
}

/**
 * What `WebView.vue` hangs on its frame, before the document in it starts. Browsers show `frameElement` only to
 * documents of the same origin, so no outside page can reach it, and no outside page that embeds us can fake it.
 */
export interface PhoneSide {
  info(): HostInfo
  /** Takes a message as JSON: nothing is shared between the two documents. */
  post(message: string): void
  goBack(): void
}

declare global {
  interface Element {
    phoneSide?: PhoneSide
  }
}

const UNCOVERED: HostInfo = { statusBarHeight: 0, safeArea: { top: 0, right: 0, bottom: 0, left: 0 } }

const distant = import.meta.env.DEV ? distantPhone(UNCOVERED) : undefined

const phone = (): PhoneSide | undefined => window.frameElement?.phoneSide ?? distant

/** The phone as a document in its web view sees it. */
export const host = {
  /** In the phone's web view, or in an ordinary browser. */
  isPhone: (): boolean => phone() !== undefined,
  /** What the phone draws over the document: nothing in a browser. */
  info: (): HostInfo => phone()?.info() ?? UNCOVERED,
  postMessage: (message: unknown): void => phone()?.post(JSON.stringify(message)),
  /** Asks the phone to close the page that shows this document. */
  goBack: (): void => phone()?.goBack(),
  /** Lets the phone run a function by name. */
  expose(hook: string, run: (...data: unknown[]) => void): () => void {
    Reflect.set(window, hook, run)
    return () => Reflect.deleteProperty(window, hook)
  },
}
