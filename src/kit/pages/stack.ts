import { computed, nextTick, ref, shallowReactive, shallowRef } from 'vue'
import { delay } from '@/kit/delay'
import type { Failure } from '@/kit/failure'
import { loadingHider } from '@/kit/feedback'
import { t } from '@/kit/text'
import { type Address, leadsOutside, readAddress } from './address'
import { closeTopLayer } from './layers'
import { loadCode, SPINNER_DELAY_MS } from './loader'
import type { Channel } from './messages'
import { Page } from './page'
import { staged } from './staged'
import type { BackSource, OpenOptions, PageRoute, PagesOptions, TabItem } from './types'

/** A tab as the bar shows it. */
export interface Tab extends TabItem {
  badge: string
  dot: boolean
  visible: boolean
}

/** The failure codes of a navigation that is refused. */
const REFUSALS = { unknown: 404, otherWay: 405, noneBelow: 410, stays: 423 }

function refusal(reason: keyof typeof REFUSALS): Failure {
  return { code: REFUSALS[reason], message: t(`kit.pages.${reason}`) }
}

/** The open pages and the navigation between them. */
export class PageStack {
  /** From the bottom to the top. */
  readonly pages = shallowReactive<Page[]>([])
  /** Every rendered page, in order of creation. Reordering them would reload their iframes. */
  readonly drawn = shallowReactive<Page[]>([])
  readonly tabs: Tab[]
  /** Taps are blocked while it isn't 0: the second one of a double tap would hit the page that has just appeared. */
  readonly tapBlocks = ref(0)
  /** The pages that are at least partly visible. */
  readonly inSight = computed(() => this.findInSight())

  private readonly topLevel: Set<string>
  /** The tab page that stays visible until the next one has rendered. */
  private readonly lastTab = shallowRef<Page>()
  private shown?: Page
  private isAppVisible = true

  constructor(readonly options: PagesOptions) {
    const tabs = options.tabs ?? []
    this.tabs = tabs.map((tab) => shallowReactive({ ...tab, badge: '', dot: false, visible: true }))
    this.topLevel = new Set([...options.topLevel, ...tabs.map((tab) => tab.route)])
  }

  get top(): Page | undefined {
    return this.pages.at(-1)
  }

  translate(text: string): string {
    return this.options.translate?.(text) ?? text
  }

  /** The index of the top page that isn't an overlay. It gives the document its title and URL. */
  get mainIndex(): number {
    return Math.max(
      0,
      this.pages.findLastIndex(({ style }) => !style.overlay),
    )
  }

  /** The newest open page with this route, even if it is covered. */
  latest(route: string): Page | undefined {
    return this.drawn.findLast((page) => page.route === route && !page.state.isClosed)
  }

  isTabPage(page: Page): boolean {
    return this.tabs.some((tab) => tab.route === page.route)
  }

  /** Whether going back from this page, with none below it, leaves the app. */
  isHome(page: Page): boolean {
    return this.isTabPage(page) || page.route === readAddress(this.options.entry).route
  }

  /** Whether a page above this one has finished opening. Every open page counts as above a tab page that is kept. */
  isCovered(page: Page): boolean {
    return this.pages.slice(this.pages.indexOf(page) + 1).some(({ state }) => state.motion === 'resting')
  }

  async open(url: string, options: OpenOptions = {}): Promise<Channel> {
    const page = this.create(this.find(url, 'open'), options)
    await this.enter(page)
    return page.openerEnd
  }

  async replace(url: string, options: OpenOptions = {}): Promise<Channel> {
    const page = this.create(this.find(url, 'replace'), options)
    page.isSuccessor = true
    if (this.top) this.leave(this.top)
    await this.enter(page)
    return page.openerEnd
  }

  async relaunch(url: string): Promise<void> {
    await this.startWith(this.find(url, 'relaunch'))
  }

  /** Closes every page, kept tab pages too, and shows this one alone. */
  async startWith(address: Address): Promise<void> {
    const kept = this.drawn.filter((page) => !page.state.isClosed && !this.pages.includes(page))
    for (const page of [...kept, ...this.pages].reverse()) this.close(page)
    await this.enter(this.create(address))
  }

  async switchTab(url: string): Promise<void> {
    const address = this.find(url, 'switchTab')
    const kept = this.tabs.length
      ? this.latest(address.route)
      : this.pages.find(({ route }) => route === address.route)
    // Without a tab bar, the entry page stays below, so that the way back finds it as it was left.
    const [first] = this.tabs.length ? [] : this.pages
    const below = first?.route === readAddress(this.options.entry).route ? first : undefined
    const takesPlace = this.top !== below
    for (const page of [...this.pages].reverse()) if (page !== kept && page !== below) this.leave(page)
    if (!kept) {
      const page = this.create(address)
      // If it slid in, the entry page would show between those that have left and this one.
      page.isSuccessor = takesPlace
      return this.enter(page)
    }

    if (!this.pages.includes(kept)) this.pages.push(kept)
    await nextTick()
    this.showTop()
  }

  /** Builds a tab's page out of sight: it loads now, and shows and is ready when its tab is first selected. */
  async prepareTab(url: string): Promise<void> {
    const address = this.find(url, 'switchTab')
    if (this.latest(address.route)) return
    const page = this.create(address)
    this.drawn.push(page)
    await this.draw(page)
  }

  /** Fires the page's `onTabTap`, even if the tab is already selected. */
  async tapTab(route: string): Promise<void> {
    if (this.top?.route !== route) await this.switchTab(route)
    this.top?.hooks.tabTap.run()
  }

  /** Returns how many pages closed. */
  async back(count = 1, by: BackSource = 'program'): Promise<number> {
    if (!this.mayGoBack(by)) throw refusal('stays')
    if (this.pages.length < 2) throw refusal('noneBelow')
    const closing = this.pages.slice(Math.max(1, this.pages.length - count)).reverse()
    for (const page of closing) this.close(page)
    await nextTick()
    this.showTop()
    return closing.length
  }

  /** Whether the page's bar has a back control. */
  canGoBack(page: Page): boolean {
    if (this.pages.indexOf(page) > 0) return true
    if (this.isHome(page)) return false
    // A top-level page draws its own way out, once it has loaded.
    return !this.topLevel.has(page.route) || !!page.state.wait
  }

  /** A tap on the back control. From a page with none below it, as after a reload, it leads to the entry page. */
  async pressBack(): Promise<void> {
    // A page that has just taken another's place may ask before it is left, but only once its parts are there.
    const { top } = this
    if (top?.isSuccessor && !top.isReady) {
      const ready = new Promise<void>((resolve) => top.hooks.ready.add(resolve))
      // The second tap of a double tap would go back once more.
      this.tapBlocks.value++
      await Promise.race([ready, delay(SPINNER_DELAY_MS)])
      this.tapBlocks.value--
    }
    // The page may refuse, which needs no handling.
    if (this.pages.length > 1) await this.back(1, 'person').catch(() => {})
    else if (this.mayGoBack('person')) await this.relaunch(this.options.entry)
  }

  /** False if an open layer has taken the back request, or the top page refuses it. */
  mayGoBack(by: BackSource): boolean {
    if (by === 'person') {
      if (closeTopLayer(this.top)) return false
      // Its mask would block the next page until this one's request ends. A page that asks first closes later.
      this.top?.atEnd(loadingHider())
    }
    return this.top?.mayClose(by) !== false
  }

  /** The top page is hidden while the app is. */
  setAppVisible(isVisible: boolean): void {
    this.isAppVisible = isVisible
    if (isVisible) this.showTop()
    else this.hideShown()
  }

  /** Loads a page's code and renders it. The retry button calls this again. */
  async draw(page: Page): Promise<void> {
    const { state } = page
    const spinnerTimer = setTimeout(() => (state.wait = 'loading'), SPINNER_DELAY_MS)
    try {
      const component = await loadCode(page.code)
      if (!state.isClosed) state.component = staged(component, page, () => this.onDrawn(page))
    } catch {
      page.fail()
    }
    clearTimeout(spinnerTimer)
  }

  /** Removes a closed page's elements after its closing animation. */
  forget(page: Page): void {
    const place = this.drawn.indexOf(page)
    if (place >= 0) this.drawn.splice(place, 1)
  }

  /** Undefined for an unknown route or a web address. */
  routeOf(url: string): PageRoute | undefined {
    const { route } = readAddress(url, this.top?.route)
    return !leadsOutside(url) && Object.hasOwn(this.options.routes, route)
      ? this.options.routes[route]
      : undefined
  }

  private find(url: string, way: 'open' | 'replace' | 'relaunch' | 'switchTab'): Address {
    const address = readAddress(url, this.top?.route)
    if (!this.routeOf(url)) throw refusal('unknown')

    const isTopLevel = this.topLevel.has(address.route)
    const takesTopLevel =
      way === 'switchTab' || way === 'relaunch' || (way === 'replace' && !this.tabs.length)
    if (isTopLevel ? !takesTopLevel : way === 'switchTab') throw refusal('otherWay')
    return address
  }

  private create(address: Address, opener?: OpenOptions): Page {
    const { routes, defaults } = this.options
    const row = routes[address.route]
    if (!row) throw refusal('unknown')
    return new Page(address, { ...defaults, ...row }, opener)
  }

  private async enter(page: Page): Promise<void> {
    this.pages.push(page)
    this.drawn.push(page)
    this.hideShown()
    // Lets a page that has just closed unmount before the new one loads.
    await nextTick()
    void this.draw(page)
    await page.arrived
  }

  private onDrawn(page: Page): void {
    page.state.isDrawn = true
    page.state.wait = undefined
    this.showTop()
  }

  private showTop(): void {
    const { top } = this
    if (!this.isAppVisible || !top?.state.isDrawn || top === this.shown) return
    this.shown = top
    top.show()
  }

  private hideShown(): void {
    const page = this.shown
    this.shown = undefined
    page?.hide()
  }

  /** A tab page is kept for later, any other closes. */
  private leave(page: Page): void {
    if (!this.isTabPage(page)) return this.close(page)
    if (page === this.shown) this.hideShown()
    this.lastTab.value = page
    this.remove(page)
  }

  private close(page: Page): void {
    if (page === this.shown) this.shown = undefined
    page.unload()
    this.remove(page)
    if (!page.frame) this.forget(page)
  }

  private remove(page: Page): void {
    const place = this.pages.indexOf(page)
    if (place >= 0) this.pages.splice(place, 1)
  }

  private findInSight(): Set<Page> {
    const roof = this.pages.findLastIndex(({ state, style }) => state.motion === 'resting' && !style.overlay)
    const pages = new Set(this.pages.slice(Math.max(roof, 0)))
    return roof < 0 && this.lastTab.value ? pages.add(this.lastTab.value) : pages
  }
}
