/*
 * Drives the page stack through its public functions in a mounted app and checks the order of page
 * events, the open routes and the rendered DOM. Pages built by `page` push their events into the
 * shared `log`. `start` mounts an app with such pages and empties the log once the entry page is
 * up, and `after` runs one navigation to its end and returns what was logged. The clock is fake,
 * so timers advance only when a test says so, and a test can stop halfway through an opening or a
 * load. After each test the app is unmounted.
 */
import { mount } from '@vue/test-utils'
import {
  createApp,
  defineComponent,
  h,
  nextTick,
  onMounted,
  onUnmounted,
  type Ref,
  ref,
  type SetupContext,
} from 'vue'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { request } from '@/kit/network/request'
import { hideLoading, showLoading } from '@/kit/feedback'
import { coverApp } from '@/kit/system'
import {
  back,
  byAddress,
  closeLayer,
  closeOnBack,
  createPages,
  getCurrentPages,
  lazyPopup,
  lazyView,
  onBackRequest,
  onHide,
  onLoad,
  onReady,
  onShow,
  onUnload,
  type PagesOptions,
  pressBack,
  useChannel,
  whileHere,
} from '.'

// Vitest hoists this above the imports, so `release.ts` also gets the mocked `request` when it
// checks for a new release.
vi.mock('@/kit/network/request')

/**
 * Types only: it lets the tests emit and hear `news`, an event without arguments.
 */
declare module '@/kit/bus' {
  interface BusEvents {
    news: []
  }
}

const { open, relaunch, replace, switchTab } = byAddress

/**
 * Replaced by a new array rather than emptied, so a list that `after` has returned doesn't change
 * when the next step begins.
 */
let log: string[] = []
let unmount = () => {}

/** A page that tells what happens to it. */
const page = (name: string, setup: (context: SetupContext) => unknown = () => {}) => ({
  title: name,
  // Shaped like a dynamic import, a promise of a module with a default export, so the same
  // function also serves `lazyView` and `lazyPopup` as a loader.
  page: async () => ({
    default: {
      setup(_: object, context: SetupContext) {
        // Looks up `log` when the event fires, not when the hook is registered, so events land in
        // the array of the current step.
        const tell = (event: string) => () => void log.push(`${name} ${event}`)
        onLoad(tell('load'))
        onShow(tell('show'))
        onReady(tell('ready'))
        onHide(tell('hide'))
        onUnload(tell('unload'))
        onMounted(tell('mounted'))
        onUnmounted(tell('destroyed'))
        // Has to run synchronously within the component's setup, because `findPage` finds a page
        // only while there is a current instance.
        setup(context)
        return () => h('p', name)
      },
    },
  }),
})

/**
 * Refuses every back request from a child component, to show that a page's parts are asked as well
 * as the page itself.
 */
const asker = defineComponent(() => {
  onBackRequest(() => false)
  return () => null
})
const icon = defineComponent(() => () => null)
const tab = (route: string) => ({ route, text: route, icon, activeIcon: icon })

/**
 * Given routes are added to a, b and c or override them: `{ s: … }` gives a, b, c and s, while `{
 * a: … }` replaces the entry page.
 */
async function start(options: Partial<PagesOptions> = {}): Promise<void> {
  const routes = { a: page('A'), b: page('B'), c: page('C'), ...options.routes }
  // `routes` comes after the spread, or `options.routes` would overwrite the merged table and drop
  // the default pages.
  const app = createApp(createPages({ entry: 'a', topLevel: [], ...options, routes }))
  app.mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  await vi.runAllTimersAsync()
  log = []
}

/**
 * The step isn't awaited before the timers run, since one that waits for a fake timer would hang.
 * The place of `resolved` in the log shows when the caller gets control back. A rejection isn't
 * caught here, so refusals are tested with `rejects` instead.
 */
async function after(step: () => Promise<unknown>): Promise<string[]> {
  log = []
  void step().then(() => log.push('resolved'))
  await vi.runAllTimersAsync()
  return log
}

const routes = () => getCurrentPages().map(({ route }) => route)

beforeEach(() => {
  vi.useFakeTimers()
  // Clears the address that the previous test left behind, so that it can't influence where the
  // next app starts.
  history.replaceState(null, '', '#/')
})
// Unmounts while the clock is still fake, so timers that this sets don't run on into the next
// test.
afterEach(() => {
  unmount()
  vi.useRealTimers()
})

it('keeps to the order that openers and pages rely on', async () => {
  await start()
  // The opener resumes after `load` but before the page is mounted, so it can use the channel
  // before anything is drawn.
  const comesUp = ['B load', 'resolved', 'B mounted', 'B show', 'B ready']
  expect(await after(() => open('/b'))).toEqual(['A hide', ...comesUp])
  // There is no `A hide`, as A is already covered. The old B is destroyed before the new one
  // loads, because `enter` waits a tick before it draws.
  expect(await after(() => replace('/b'))).toEqual(['B unload', 'B destroyed', ...comesUp])
  expect(await after(() => back())).toEqual(['B unload', 'B destroyed', 'A show', 'resolved'])
  await after(() => open('/b'))
  // `startWith` unloads from the top down, all before anything is unmounted. The elements then go
  // in the order in which they were drawn, so A is destroyed before B.
  expect(await after(() => relaunch('/c'))).toEqual([
    ...['B unload', 'A unload', 'A destroyed', 'B destroyed'],
    ...['C load', 'resolved', 'C mounted', 'C show', 'C ready'],
  ])
})

it('opens nothing over a page that the person has turned to meanwhile', async () => {
  await start()
  const answerAfter = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
  const tap = () => whileHere(answerAfter(100)).then(() => open('/b'))
  await after(tap)
  expect(routes()).toEqual(['a', 'b'])

  // The expectation is attached before the timers run. Otherwise the rejection would come while
  // nobody handles it.
  const late = expect(tap()).rejects.toMatchObject({ name: 'Cancelled' })
  await after(() => open('/c'))
  await late
  expect(routes()).toEqual(['a', 'b', 'c'])
})

it('hides and shows only the top page when the app goes and comes', async () => {
  await start()
  await after(() => open('/b'))
  // `after` leaves its events in the log, so they have to go before the synchronous hide and show
  // are compared.
  log = []
  const uncover = coverApp()
  uncover()
  expect(log).toEqual(['B hide', 'B show'])
})

it('keeps tab pages until a relaunch; only a switch leads to them', async () => {
  await start({ tabs: [tab('a'), tab('b')] })
  // Tab routes count as top-level. With tabs, neither `open` nor `replace` may lead to one, and
  // `switchTab` takes nothing else, so all three are refused with 405.
  await expect(open('/b')).rejects.toMatchObject({ code: 405 })
  await expect(replace('/b')).rejects.toMatchObject({ code: 405 })
  await expect(switchTab('/c')).rejects.toMatchObject({ code: 405 })

  await after(() => open('/c'))
  // A isn't mentioned, because it was hidden when C opened and is now kept without an unload. C is
  // no tab page, so it closes.
  expect(await after(() => switchTab('/b'))).toEqual([
    ...['C unload', 'C destroyed', 'B load', 'resolved', 'B mounted', 'B show', 'B ready'],
  ])
  expect(await after(() => switchTab('/a'))).toEqual(['B hide', 'A show', 'resolved'])
  // A is on the stack and B is merely kept in `drawn`. A relaunch has to close both.
  expect(await after(() => relaunch('/c'))).toEqual(expect.arrayContaining(['A unload', 'B unload']))
})

it('shows a top-level page alone or over the entry page where there are no tabs', async () => {
  await start({ topLevel: ['a', 'b'] })
  await after(() => open('/c'))
  await expect(open('/b')).rejects.toMatchObject({ code: 405 })
  // An open page is matched by its route alone, so the query doesn't load A anew; it is just shown
  // again.
  expect(await after(() => switchTab('/a?x=1'))).toEqual(['C unload', 'C destroyed', 'A show', 'resolved'])
  await after(() => open('/c'))
  await after(() => switchTab('/b'))
  expect(routes()).toEqual(['a', 'b'])
  expect(await after(() => back())).toEqual(['B unload', 'B destroyed', 'A show', 'resolved'])
  await after(() => relaunch('/b'))
  // Without tabs, `replace` may lead to a top-level page. B was alone after the relaunch, so A
  // ends up alone.
  await after(() => replace('/a'))
  expect(routes()).toEqual(['a'])
})

it('refuses what leads nowhere and changes nothing', async () => {
  await start()
  const ways = [open, replace, relaunch, switchTab]
  // `toString` exists on every plain object, so a lookup that didn't check for own properties
  // would take it for a route.
  for (const url of ['/d', 'https://example.com/b', 'javascript:b', 'toString']) {
    for (const way of ways) await expect(way(url)).rejects.toMatchObject({ message: expect.any(String) })
  }
  await expect(back()).rejects.toMatchObject({ code: 410 })
  // The target is checked before any page is created or left, so a refused call causes no event.
  expect(log).toEqual([])
})

it('asks the top page who wants to go back, and stops at the first page', async () => {
  const asked: string[] = []
  // `push` returns the new length: 1 at the first request, which refuses it, and 2 at the second,
  // which allows it.
  const stubborn = page('S', () => onBackRequest((by) => asked.push(by) > 1))
  await start({ routes: { s: stubborn } })
  for (const url of ['/b', '/c', '/s']) await after(() => open(url))

  await expect(back(1, 'person')).rejects.toMatchObject({ code: 423 })
  expect(routes()).toEqual(['a', 'b', 'c', 's'])
  // The count is capped so that the first page stays: with four pages, `Math.max(1, 4 - 9)` is 1,
  // and the three from index 1 upwards close.
  expect(await back(9)).toBe(3)
  expect(asked).toEqual(['person', 'program'])
})

// The last column is the route on top afterwards. The stack is a, b, s when back is pressed, so
// `s` means that the page refused and `b` that it closed.
it.each([
  [
    'asks a page that has only just taken the place of another',
    page('S', () => onBackRequest(() => false)),
    's',
  ],
  [
    'asks the parts of such a page, too',
    { title: '', page: async () => ({ default: defineComponent({ render: () => h(asker) }) }) },
    's',
  ],
  ['doesn’t wait for one whose code is slow', { title: '', page: () => new Promise<never>(() => {}) }, 'b'],
])('when somebody goes back at once, %s', async (_, successor, top) => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  await start({ routes: { s: successor } })
  for (const url of ['/b', '/c']) await after(() => open(url))
  // Not awaited: the new page is already on the stack but not ready, the state in which
  // `pressBack` waits for it for a limited time.
  void replace('/s')
  const pressed = pressBack()
  await nextTick()
  // Meanwhile no tap counts: the second one of a double tap would go back once more.
  expect(document.querySelector('.pages.busy')).not.toBeNull()
  await after(() => pressed)
  expect(routes().at(-1)).toBe(top)
  expect(document.querySelector('.pages.busy')).toBeNull()
})

it('closes what lies over the pages first, the newest layer before the others', async () => {
  const layers = [ref(true), ref(true)]
  const view = (layer: Ref<boolean>) => () => {
    closeOnBack(
      () => layer.value,
      () => (layer.value = false),
    )
    return () => null
  }
  // Mounted outside the app, so these layers belong to no page. The second one is the newest and
  // has to close first.
  const dialogs = layers.map((layer) => mount({ setup: view(layer) }))
  await start()
  await after(() => open('/b'))

  // An open layer uses up the request, so the person's back is refused with 423 and both pages
  // stay.
  await expect(back(1, 'person')).rejects.toMatchObject({ code: 423 })
  expect([layers.map(({ value }) => value), routes()]).toEqual([
    [true, false],
    ['a', 'b'],
  ])
  expect([closeLayer(), closeLayer()]).toEqual([true, false])
  expect(await back()).toBe(1)
  // Unmounting the app doesn't reach these, so they would otherwise remain for the tests that
  // follow.
  dialogs.forEach((dialog) => dialog.unmount())
})

it('closes the popup of a page before the page is asked', async () => {
  const isShown = ref(true)
  const asked = vi.fn(() => true)
  const hide = () => (isShown.value = false)
  const withPopup = page('P', () => {
    closeOnBack(() => isShown.value, hide)
    onBackRequest(asked)
  })
  await start({ routes: { p: withPopup } })
  await after(() => open('/p'))

  expect([closeLayer(), closeLayer()]).toEqual([true, false])
  isShown.value = true
  await expect(back(1, 'person')).rejects.toMatchObject({ code: 423 })
  // Closing the popup took up the whole request, so the page's own handler hasn't run. It runs at
  // the next request, when no layer is left.
  expect([isShown.value, asked.mock.calls.length]).toEqual([false, 0])
  expect(await back(1, 'person')).toBe(1)
})

it('carries messages both ways, early and late', async () => {
  const got: unknown[] = []
  let late = () => {}
  const listener = page('L', () => {
    const channel = useChannel<string>()
    onLoad(() => channel.on('first', (...values) => got.push(values)))
    // Registered only when the test calls `late`, after the messages were sent, so they must have
    // been held back in order.
    late = () => channel.on('later', (...values) => got.push(values))
    // Sent after the page has unloaded, and before the opener listens for it.
    onUnload(() => setTimeout(() => channel.emit('done', 'bye')))
  })
  await start({ routes: { l: listener } })
  const record = { list: [1] }

  const channel = await open<string>('/l', { messages: { first: record } })
  // Changes the object after it was handed over. The page still has `[1]`, so it received a copy.
  record.list.push(2)
  channel.emit('later', 1, 2)
  channel.emit('later', 3)
  expect(got).toEqual([[{ list: [1] }]])
  late()
  expect(got.slice(1)).toEqual([[1, 2], [3]])

  await after(() => back())
  channel.on('done', (word) => got.push(word))
  expect(got.at(-1)).toBe('bye')
})

it('lets other pages read and write what a page exposes, and nothing else', async () => {
  const user = ref('')
  await start({ routes: { a: page('A', ({ expose }) => expose({ user })) } })
  const [view] = getCurrentPages()
  // `Object.assign` throws when a write is refused, so the write to `secret` has to be ignored
  // silently. The one to `user` goes through to the exposed ref.
  if (view) Object.assign(view, { user: 'Lin', secret: 1 })
  expect([user.value, view?.user, view?.secret, view?.route]).toEqual(['Lin', 'Lin', undefined, 'a'])
})

it('ends with a page what it listened to, and nobody else’s', async () => {
  const heard: string[] = []
  const hear = (name: string) => () => heard.push(name)
  const listener = page('L', () => {
    bus.on('news', hear('setup'))
    onShow(() => bus.on('news', hear('show')))
  })
  // Called without a handler from within a page, `off` may end only that page's listeners, so the
  // other three still hear the event.
  const meddler = page('M', () => onShow(() => bus.off('news')))
  await start({ routes: { l: listener, m: meddler } })
  const stop = bus.on('news', hear('app'))

  await after(() => open('/l'))
  await after(() => open('/m'))
  bus.emit('news')
  expect(heard).toEqual(['app', 'setup', 'show'])
  await after(() => back(2))
  bus.emit('news')
  expect(heard.slice(3)).toEqual(['app'])
  // This listener was added outside any page, so no closing page ends it.
  stop()
})

it('shows that code takes its time or fails, and tries again', async () => {
  const { page: load } = page('D')
  let answer = (): Promise<Awaited<ReturnType<typeof load>>> => new Promise(() => {})
  // Calls `answer` through a wrapper, so that the retry picks up the loader assigned later.
  await start({ routes: { d: { page: () => answer() } } })
  const opened = vi.fn()
  void open('/d').then(opened)

  // The spinner is due after 200 ms: at 199 there is nothing yet, and one more millisecond brings
  // it up.
  await vi.advanceTimersByTimeAsync(199)
  expect(document.querySelector('[role=status]')).toBeNull()
  await vi.advanceTimersByTimeAsync(1)
  expect(document.querySelector('[role=status]')).not.toBeNull()
  expect(opened).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(60_000)
  // The code has still not answered, yet the opener isn't left waiting for good.
  expect(opened).toHaveBeenCalled()

  answer = load
  document.querySelector<HTMLElement>('.wait button')?.click()
  await vi.runAllTimersAsync()
  expect(log.slice(-4)).toEqual(['D load', 'D mounted', 'D show', 'D ready'])
  expect(document.querySelector('.wait')).toBeNull()
})

it('slides a top-level page in over the entry page, but not in place of another one', async () => {
  // `finished` is already settled, so an animation ends at once, and the test only needs to know
  // whether one was started.
  const animate = vi.fn(() => ({ finished: Promise.resolve() }))
  Object.assign(HTMLElement.prototype, { animate })
  onTestFinished(() => void Reflect.deleteProperty(HTMLElement.prototype, 'animate'))
  await start({ topLevel: ['a', 'b'] })
  await after(() => switchTab('/b'))
  expect(animate).toHaveBeenCalled()

  await after(() => back())
  await after(() => open('/c'))
  // Opening C and going back may have animated too, and only the next switch is to be counted.
  animate.mockClear()
  // The stack is a, c, so the new page takes C's place and is marked as a successor. In the first
  // switch only the entry page was open, and B slid in over it.
  await after(() => switchTab('/b'))
  expect(animate).not.toHaveBeenCalled()
})

it('blocks the second tap of a double tap where reduced motion shows the next page at once', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  await start()
  const isBlocked = () => document.querySelector('.pages.busy') !== null
  for (const turn of [() => open('/b'), () => back()]) {
    void turn()
    await vi.advanceTimersByTimeAsync(200)
    // As many sections as open pages means that the change is already complete on screen while
    // taps are still blocked.
    expect([isBlocked(), document.querySelectorAll('.pages section').length]).toEqual([true, routes().length])
    await vi.runAllTimersAsync()
    expect(isBlocked()).toBe(false)
  }
})

it('tells the opener that a page has closed, even if its code never loaded', async () => {
  await start({ routes: { d: { page: () => Promise.reject(new Error('offline')) } } })
  const closed = vi.fn()
  const channel = await open('/d')
  channel.on('closed', closed)
  await after(() => back(1, 'person'))
  expect(closed).toHaveBeenCalledOnce()
})

it('ends the mask of a page that asks before it closes, but not the next page’s', async () => {
  const isMasked = () => document.querySelector('[role=progressbar]') !== null
  const asking = page('D', () => onBackRequest((by) => by === 'program'))
  await start({ routes: { d: asking } })
  for (const next of [false, true]) {
    await after(() => open('/d'))
    showLoading('', { mask: true })
    // Though refused, this back request ties the mask shown so far to the end of the page. A mask
    // shown afterwards isn't included, which the second round checks.
    await back(1, 'person').catch(() => {})
    if (next) showLoading('', { mask: true })
    await after(() => back())
    expect(isMasked()).toBe(next)
  }
  // The second round leaves its mask up on purpose, so it has to be removed here.
  hideLoading()
})

it('hands a query to the page as it was given', async () => {
  await start()
  await after(() => open('/b?id=1', { query: { name: 'A&B=100% #1?', page: 2, left: undefined } }))
  // Values arrive as strings, `undefined` is left out, and characters with a meaning in a URL
  // survive. The query in the address itself is kept as well.
  expect(getCurrentPages().at(-1)?.options).toEqual({ id: '1', name: 'A&B=100% #1?', page: '2' })
})

it('leads from a page with none below it to the first tab', async () => {
  // Looks the button up anew at each call, and only in a page that is neither inert nor hidden, so
  // a covered page's button doesn't count.
  const backControl = () =>
    document.querySelector<HTMLElement>('[data-page]:not([inert], [aria-hidden]) header button')
  await start({ tabs: [tab('a'), tab('b')] })
  await after(() => relaunch('/c'))
  await after(async () => backControl()?.click())
  expect(getCurrentPages().map(({ route }) => route)).toEqual(['a'])
  expect(backControl()).toBeNull()
})

it('takes the focus from a covered page at once, and makes it inert when the next has opened', async () => {
  await start()
  const covered = document.querySelector<HTMLElement>('[data-page=a]')
  covered?.querySelector<HTMLElement>('.scroller')?.focus()
  const state = () => [
    covered?.contains(document.activeElement),
    covered?.matches('[aria-hidden]'),
    covered?.matches('[inert]'),
  ]
  expect(state()).toEqual([true, false, false])

  // No timer has run yet, so the new page hasn't finished opening: the covered one has lost the
  // focus and is hidden from assistive technology, but isn't inert.
  await open('/b', { animation: 'none' })
  expect(state()).toEqual([false, true, false])
  await vi.runAllTimersAsync()
  expect(state()).toEqual([false, true, true])
  await after(() => back())
  expect(state()).toEqual([false, false, false])
})

it('offers a retry for a part whose code has failed to load', async () => {
  // Only the first load fails; later calls reach the real loader, so a retry can succeed.
  const load = vi.fn(page('chart').page).mockRejectedValueOnce(new Error('offline'))
  const chart = lazyView(load)
  await start({ routes: { a: { page: async () => ({ default: { setup: () => () => h(chart) } }) } } })
  expect(document.body.textContent).not.toContain('chart')

  await after(async () => document.querySelector<HTMLElement>('.error-state button')?.click())
  expect(document.body.textContent).toContain('chart')
})

it('tries again by itself when such a part is opened again', async () => {
  const chart = lazyView(vi.fn(page('chart').page).mockRejectedValueOnce(new Error('offline')))
  const isOpen = ref(true)
  await start({
    routes: { a: { page: async () => ({ default: { setup: () => () => isOpen.value && h(chart) } }) } },
  })
  expect(document.querySelector('.error-state')).not.toBeNull()
  await after(async () => (isOpen.value = false))
  // Rendering the part again starts a new load without a tap on the retry button.
  await after(async () => (isOpen.value = true))
  expect(document.body.textContent).toContain('chart')
})

it('says that a popup is on its way, and gives it up when the page is left', async () => {
  const popup = lazyPopup(() => delay(3000).then(page('popup').page))
  const isOpen = ref(false)
  const view = () => isOpen.value && h(popup, { onLeft: () => (isOpen.value = false) })
  await start({ routes: { a: { page: async () => ({ default: { setup: () => view } }) } } })
  isOpen.value = true
  await vi.advanceTimersByTimeAsync(300)
  expect(document.querySelector('[role=progressbar]')).not.toBeNull()

  // Running all timers here takes the clock past the 3000 ms of the load, so the code arrives
  // while another page is open. The popup must not appear on the return.
  await after(() => open('/b'))
  await after(() => back())
  expect(document.querySelector('[role=progressbar]')).toBeNull()
  expect(document.body.textContent).not.toContain('popup')
  await after(async () => (isOpen.value = true))
  expect(document.body.textContent).toContain('popup')
})

it.each([
  ['starts anew for a popup', {}, '', 1],
  ['stays for a popup that nobody has asked for', { quiet: true }, '', 0],
  ['stays for a person who has turned to another page', {}, 'page', 0],
  ['stays for a person who has opened something on the page', {}, 'layer', 0],
])('once a new release has taken away its files, the app %s', async (_, options, opened, restarts) => {
  const restart = vi.spyOn(location, 'reload').mockImplementation(() => {})
  // Without a `src`, `reloadIfOutdated` compares the script's text. The page fetched below
  // contains `"new"` and not `"old"`, so the running app counts as outdated.
  document.head.innerHTML = '<script type="module">"old"</script>'
  const html = { status: 200, headers: {}, data: '<script type="module">"new"</script>' }
  vi.mocked(request).mockImplementation(() =>
    Object.assign(
      delay(1000).then(() => html),
      { abort() {} },
    ),
  )
  const popup = lazyPopup(vi.fn(page('popup').page).mockRejectedValueOnce(new Error('404')), options)
  const isOpen = ref(false)
  const hasLayer = ref(false)
  const setup = () => {
    closeOnBack(
      () => hasLayer.value,
      () => {},
    )
    return () => isOpen.value && h(popup)
  }
  await start({ routes: { a: { page: async () => ({ default: { setup } }) } } })

  isOpen.value = true
  // At 300 ms the popup's load has failed and the answer, due after 1000 ms, is still pending.
  // What the person does next falls in between.
  await vi.advanceTimersByTimeAsync(300)
  hasLayer.value = opened === 'layer'
  await after(async () => opened === 'page' && open('/b'))
  expect(restart).toHaveBeenCalledTimes(restarts)
})

it('catches up with hooks of what is set up later', async () => {
  const isOpen = ref(false)
  const child = page('child').page
  const { default: Child } = await child()
  const parent = { default: defineComponent(() => () => isOpen.value && h(Child)) }
  await start({ routes: { a: { page: async () => parent } } })
  isOpen.value = true
  await nextTick()
  // The page's own load, show and ready are long over, so the child's hooks catch up before it is
  // mounted. In a page that opens normally, `mounted` comes before `show`.
  expect(log).toEqual(['child load', 'child show', 'child ready', 'child mounted'])
})
