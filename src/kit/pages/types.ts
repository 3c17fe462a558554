import type { Component } from 'vue'
import type { QueryValues } from '@/kit/pageUrl'
import type { FirstMessages, OpenerChannel, ReceivedBy } from './messages'

export type Query = Record<string, string>

export interface BarButton {
  /** A glyph name that the bar knows ("share", "more", "home", "search"), or nothing for a text button. */
  icon?: string
  text?: string
  badge?: string
  color?: string
  background?: string
}

export interface PullDownStyle {
  color?: string
  /** Where the indicator rests, in px below the page's top. */
  offset?: number
}

/** A page's bar and background. An open page can change them with `setStyle`. */
export interface PageStyle {
  /** A text key or a plain text; it is passed through the app's `translate`. */
  title: string
  /** opaque: 44 px, the page starts below it; transparent: floats over the page; none: the page draws its own. */
  bar: 'opaque' | 'transparent' | 'none'
  barBackground: string
  barText: 'black' | 'white' | 'theme'
  background: string
  backgroundTop: string
  backgroundBottom: string
  pullDown: boolean | PullDownStyle
  /** Distance from the end, in px, at which reach-bottom fires. */
  reachBottomDistance: number
  scroll: boolean
  buttons: BarButton[]
  /** Transparent: the page below stays visible. */
  overlay: boolean
  /** For a page whose content has no dark theme: its bars stay light, too. */
  alwaysLight?: boolean
}

export interface PageRoute extends Partial<PageStyle> {
  /** The page's code, fetched on first use. */
  page: () => Promise<{ default: Component }>
}

/** Routes without a leading slash. */
export type PageRoutes = Record<string, PageRoute>

export interface TabItem {
  route: string
  /** A text key. */
  text: string
  icon: Component
  activeIcon: Component
}

/** The routes of an app's page tables, with the leading slash that callers write. */
export type RouteOf<Tables> = `/${{ [Name in keyof Tables]: keyof Tables[Name] & string }[keyof Tables]}`

export interface RouteOptions {
  /** Encoded here and decoded for the page's `onLoad`. */
  query?: QueryValues
}

export interface OpenOptions<Route = string> extends RouteOptions {
  animation?: 'slide' | 'fade' | 'up' | 'none'
  /** Milliseconds. */
  duration?: number
  /** Messages that the new page receives as soon as it listens. */
  messages?: FirstMessages<ReceivedBy<Route>>
}

type Opener<Route extends string> = <To extends Route>(
  route: To,
  options?: OpenOptions<NoInfer<To>>,
) => Promise<OpenerChannel<To>>

/**
 * The ways to a page. All but `preload` reject for an unknown route or a web address, and for a kind of page that they
 * don't take. An app names its `TopLevel` routes and those that `replace` takes, so that the compiler refuses the rest.
 */
export interface Navigation<
  Route extends string,
  TopLevel extends string,
  Replacement extends string = Route,
> {
  /** Puts a page on top of the stack. */
  open: Opener<string extends Route ? Route : Exclude<Route, TopLevel>>
  /** Closes the top page, then opens the new one, even if both have the same route. */
  replace: Opener<Replacement>
  /** Closes every page and shows this one. */
  relaunch: (route: Route, options?: RouteOptions) => Promise<void>
  /** Shows a top-level page. One that is already open keeps its state and its query. */
  switchTab: (route: TopLevel, options?: RouteOptions) => Promise<void>
  /** Builds a tab's page out of sight, unless it exists, so that the first tap on the tab finds it ready. */
  prepareTab: (route: TopLevel) => Promise<void>
  /**
   * Loads a page's code in advance, after all that the shown page needs. Resolves with whether it has come; never fails.
   * `isNext` is for the page that follows without a tap: its code loads at once.
   */
  preload: (route: Route, options?: { isNext?: boolean }) => Promise<boolean>
}

/** Who made a back request: a person (key, gesture, title bar, browser) or the program. */
export type BackSource = 'person' | 'program'

/** A page on the stack as others see it: its address and what it exposes, readable and writable. */
export type PageView = { readonly route: string; readonly options: Query } & Record<string, unknown>

/** A page as its own components see it. */
export interface OwnPage {
  readonly route: string
  readonly query: Query
  /** False after a reload and for pages that nobody opened. */
  readonly hasOpener: boolean
  readonly isVisible: boolean
  /** Where popups of this page go: above its bars and the tab bar, hidden with the page. */
  readonly layer: HTMLElement
  setStyle(style: Partial<PageStyle>): void
  scrollTo(top: number, smooth?: boolean): void
}

export interface PagesOptions {
  routes: PageRoutes
  /** The route that the app starts on, and where the back control of a lone page leads. */
  entry: string
  /** Pages that `open` refuses: only `switchTab` and `relaunch` take them, without a tab bar also `replace`. */
  topLevel: string[]
  /** Without a tab bar, a switch to a top-level page closes all others but the entry page. */
  tabs?: TabItem[]
  defaults?: Partial<PageStyle>
  translate?: (text: string) => string
}

/** What a page offers when the user shares it. */
export interface ShareContent {
  title: string
  path?: string
  picture?: string
}
