import { type Component, proxyRefs, reactive, shallowReactive } from 'vue'
import type { Address } from './address'
import { createChannel } from './channel'
import type { Owner } from './current'
import { HookList } from './hookList'
import type { Channel } from './messages'
import type { BackSource, OpenOptions, PageRoute, PageStyle, PageView, Query, ShareContent } from './types'

/** Hooks that run for every page, before its own. */
export const everyPage = {
  load: new HookList<[PageView]>(),
  show: new HookList<[PageView]>(),
  hide: new HookList<[PageView]>(),
  unload: new HookList<[PageView]>(),
}

const PLAIN_STYLE: PageStyle = {
  title: '',
  bar: 'opaque',
  barBackground: '',
  barText: 'theme',
  background: '',
  backgroundTop: '',
  backgroundBottom: '',
  pullDown: false,
  reachBottomDistance: 50,
  scroll: true,
  buttons: [],
  overlay: false,
}

interface PageState {
  /** Undefined until the page's code has loaded. */
  component?: Component
  /** Set while the code is slow to load, or after it has failed to load. */
  wait?: 'loading' | 'failed'
  isDrawn: boolean
  /** The opening animation. Once it is 'resting', the pages below can be hidden. */
  motion: 'waiting' | 'moving' | 'resting'
  isVisible: boolean
  isClosed: boolean
  isScrolled: boolean
  isRefreshing: boolean
  canPull: boolean
}

let count = 0

/** One page on the stack. The same route can be open several times, so state lives here. */
export class Page implements Owner {
  readonly id = ++count
  readonly route: string
  readonly query: Query
  readonly path: string
  readonly style: PageStyle
  readonly state = shallowReactive<PageState>({
    isDrawn: false,
    motion: 'waiting',
    isVisible: false,
    isClosed: false,
    isScrolled: false,
    isRefreshing: false,
    canPull: true,
  })
  readonly hooks = {
    load: new HookList<[Query]>(this),
    show: new HookList(this),
    ready: new HookList(this),
    hide: new HookList(this),
    unload: new HookList(this),
    pullDownRefresh: new HookList(this),
    reachBottom: new HookList(this),
    scroll: new HookList<[number]>(this),
    backRequest: new HookList<[BackSource], boolean | void>(this),
    tabTap: new HookList(this),
    barButton: new HookList<[number]>(this),
    resize: new HookList<[{ width: number; height: number }]>(this),
    share: new HookList<[], ShareContent>(this),
  }
  /** What `getCurrentPages` returns for this page. */
  readonly view: PageView
  readonly code: PageRoute['page']
  readonly hasOpener: boolean
  readonly openerEnd: Channel
  readonly channel: Channel
  readonly animation: NonNullable<OpenOptions['animation']>
  readonly duration?: number
  /** Resolves when the page has loaded, failed or closed. */
  readonly arrived: Promise<void>
  private arrive = (): void => {}

  frame?: HTMLElement
  scroller?: HTMLElement
  /** The container of the page's popups. */
  layer = document.body
  isLoaded = false
  isReady = false
  /** True if it replaces another page, which happens without an animation. */
  isSuccessor = false
  private exposed: Record<string, unknown> = {}
  private readonly ends = new HookList()

  constructor(address: Address, { page, ...style }: PageRoute, opener?: OpenOptions) {
    this.code = page
    this.route = address.route
    this.query = address.query
    this.path = address.path
    this.view = this.createView()
    this.style = reactive({ ...PLAIN_STYLE, bar: style.overlay ? 'none' : 'opaque', ...style })
    this.animation = opener?.animation ?? (style.overlay ? 'fade' : 'slide')
    this.duration = opener?.duration
    this.arrived = new Promise((resolve) => (this.arrive = resolve))

    this.hasOpener = opener !== undefined
    ;[this.openerEnd, this.channel] = createChannel()
    for (const [name, value] of Object.entries(opener?.messages ?? {})) this.openerEnd.emit(name, value)
  }

  /** Called when the frame is mounted, before the page loads. */
  attach(frame: HTMLElement, scroller: HTMLElement, layer: HTMLElement): void {
    this.frame = frame
    this.scroller = scroller
    this.layer = layer
  }

  atEnd(run: () => void): void {
    this.ends.add(run)
  }

  expose(members: Record<string, unknown>): void {
    this.exposed = proxyRefs(members)
  }

  load(): void {
    this.isLoaded = true
    everyPage.load.run(this.view)
    this.hooks.load.run(this.query)
    this.arrive()
  }

  /** Shows the retry view, after the code has failed to load or its setup has thrown. */
  fail(): void {
    this.state.component = undefined
    this.state.wait = 'failed'
    this.arrive()
  }

  show(): void {
    this.state.isVisible = true
    everyPage.show.run(this.view)
    this.hooks.show.run()
    if (this.isReady) return
    this.isReady = true
    this.hooks.ready.run()
  }

  hide(): void {
    this.state.isVisible = false
    everyPage.hide.run(this.view)
    this.hooks.hide.run()
  }

  unload(): void {
    if (this.isLoaded) {
      everyPage.unload.run(this.view)
      this.hooks.unload.run()
    }
    this.ends.run()
    this.state.isVisible = false
    this.state.isClosed = true
    this.channel.emit('closed')
    this.arrive()
  }

  /** False if the page refuses the back request. */
  mayClose(by: BackSource): boolean {
    return this.hooks.backRequest.allows(by)
  }

  async refresh(): Promise<void> {
    this.state.isRefreshing = true
    await Promise.allSettled(this.hooks.pullDownRefresh.run())
    this.state.isRefreshing = false
  }

  /** The address and what the page exposes, readable and writable; anything else is undefined. */
  private createView(): PageView {
    const address = { route: this.route, options: this.query }
    return new Proxy<PageView>(address, {
      get: (_, name) => Reflect.get(Object.hasOwn(address, name) ? address : this.exposed, name),
      set: (_, name, value) => !Object.hasOwn(this.exposed, name) || Reflect.set(this.exposed, name, value),
      has: (_, name) => Object.hasOwn(address, name) || Object.hasOwn(this.exposed, name),
    })
  }
}
