import type { HostInfo } from '@/kit/system'
import { distantPhone } from './distantPhone'

/** What `WebView.vue` exposes through its template ref. */
export interface WebViewHandle {
  /**
   * Calls a global function of the document. If there is none, fires a window event of that name and returns false.
   * Only for documents of our own origin.
   */
  call(hook: string, ...data: unknown[]): boolean
  /** Defines a global function in the document, and again after each load. */
  define(name: string, run: (...data: unknown[]) => void): void
  /** Only for documents of our own origin. */
  setTitle(text: string): void
  canGoBack(): boolean
  back(): void
  reload(): void
}

/**
 * What a trusted `WebView.vue` attaches to its frame before the document starts. Browsers expose `frameElement` only to
 * documents of the same origin, so no outside page can reach it, and no outside page that embeds us can fake it.
 */
export interface PhoneSide {
  /** Whether the phone itself gave the frame this address. `websiteConfig.js` asks, too. */
  hasOpened(address: string): boolean
  info(): HostInfo
  /** Takes JSON, so that the two documents share no objects. */
  post(message: string): void
  /** Resolves with false if there is no page to go back to, so that the document stays. */
  goBack(): Promise<boolean>
}

declare global {
  interface Element {
    phoneSide?: PhoneSide
  }
}

const NO_INSETS: HostInfo = { statusBarHeight: 0, safeArea: { top: 0, right: 0, bottom: 0, left: 0 } }

const distant = import.meta.env.DEV ? distantPhone(NO_INSETS) : undefined

const phone = (): PhoneSide | undefined => window.frameElement?.phoneSide ?? distant

/** The phone app, as seen from a document in its web view. */
export const host = {
  /** False in an ordinary browser. */
  isPhone: (): boolean => phone() !== undefined,
  /**
   * Whether the phone chose the document's present address. An outside page that the frame has shown, such as a payment's,
   * leads back to one of its own choice: never take a login from that.
   */
  hasOpened: (): boolean => phone()?.hasOpened(location.href) ?? false,
  /** The status bar and insets that overlap the document; all 0 in a browser. */
  info: (): HostInfo => phone()?.info() ?? NO_INSETS,
  postMessage: (message: unknown): void => phone()?.post(JSON.stringify(message)),
  /** Asks the phone to close the page that shows this document. Resolves with false if it stays open. */
  goBack: async (): Promise<boolean> => (await phone()?.goBack()) ?? false,
  /** Lets the phone run a function by name. */
  expose(hook: string, run: (...data: unknown[]) => void): () => void {
    Reflect.set(window, hook, run)
    return () => Reflect.deleteProperty(window, hook)
  },
}
