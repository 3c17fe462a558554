import { onScopeDispose, watch } from 'vue'
import { asList, asNumber, asRecord, asText } from '@/kit/data'
import { Emitter } from '@/kit/emitter'
import { documentPath, readAddress } from './address'
import type { Page } from './page'
import type { PageStack } from './stack'

/** The state stored in a browser history entry. */
interface HistoryEntry {
  /** The index among the app's own entries, from 0. */
  step: number
  /** The step of the lowest entry. The app stays `SPARE_ENTRIES` above it. */
  floor: number
  /** Paths of the pages below. After a reload they are gone, but the browser's back still leads there. */
  below: string[]
}

/** Each takes one more press of the back button that comes before the app has handled the last, as on a busy phone. */
const SPARE_ENTRIES = 3

const frames = new Emitter<{ left: [count: number]; dropped: [] }>()

/** Takes the back button over again after a frame has added entries that must not be returned to. */
export function coverFrameEntries(count: number): void {
  frames.emit('left', count)
}

/** A step back that the app undoes also drops all entries that frames have added. */
export const onFrameEntriesDropped = (listener: () => void) => frames.on('dropped', listener)

/**
 * Keeps the URL in step with the top page, and turns the browser's back button into a back request.
 * The app holds the same few history entries however deep the stack is. It stays on the highest; a step back to a lower
 * one is noticed and undone at once. So nothing ever has to be rewound, and a refused back leaves the address alone.
 * Inside a frame no entry is added: the parent document owns the history and sends back requests itself.
 */
export function useBrowserHistory(stack: PageStack): void {
  const isFramed = window.parent !== window
  let step = 0
  let floor = 0
  let first: Page | undefined
  let behind: string[] = []

  function write(method: 'pushState' | 'replaceState'): void {
    const main = stack.mainIndex
    const left = stack.pages[0] === first ? behind : []
    const below = [...left, ...stack.pages.slice(0, main).map(({ path }) => path)]
    history[method]({ step, floor, below } satisfies HistoryEntry, '', `#/${stack.pages[main]?.path ?? ''}`)
  }

  function startAt(path: string, below: string[]): void {
    void stack.startWith(readAddress(path))
    first = stack.pages[0]
    behind = below
  }

  function goBack(): void {
    const { top } = stack
    const isFirst = top === first
    // A page that took the place of all others, such as a login, isn't where the visitor came in.
    if (stack.pages.length > 1 || (top && !isFirst && !stack.isHome(top))) return void stack.pressBack()
    if (!stack.mayGoBack('person')) return
    const path = isFirst ? behind.at(-1) : undefined
    if (path === undefined) history.go(-step - 1)
    else startAt(path, behind.slice(0, -1))
  }

  function follow(): void {
    const entry = readEntry()
    if (!entry) return followAddress()
    const isBack = entry.step < step
    floor = entry.floor
    settleAt(entry.step)
    if (!isBack) return
    frames.emit('dropped')
    goBack()
  }

  /** The user typed a URL or followed a plain link: that page becomes the only one on the stack. */
  function followAddress(): void {
    if (!isFramed) step++
    const typed = documentPath()
    const path = typed === '/' ? stack.options.entry : typed
    if (stack.routeOf(path)) startAt(path, [...behind, ...stack.pages.map((page) => page.path)])
    write('replaceState')
  }

  /** Records the current entry, and adds those that are missing above it. */
  function settleAt(current: number): void {
    step = current
    write('replaceState')
    while (!isFramed && step < floor + SPARE_ENTRIES) {
      step++
      write('pushState')
    }
  }

  const entry = readEntry()
  const path = documentPath()
  startAt(stack.routeOf(path) ? path : stack.options.entry, entry?.below ?? [])
  floor = entry?.floor ?? 0
  settleAt(entry?.step ?? 0)

  watch(
    () => stack.pages.map((page) => page.path).join('\n'),
    () => write('replaceState'),
  )
  onScopeDispose(frames.on('left', (count) => settleAt((floor = step + count))))
  window.addEventListener('popstate', follow)
  onScopeDispose(() => window.removeEventListener('popstate', follow))
}

/** The address of the page below the top one. It outlives a reload, which takes away that page itself. */
export const addressBelow = (): string | undefined => readEntry()?.below.at(-1)

/** Loads the document anew. Given a page, it shows that one, and none of those that were open lies below. */
export function restart(address?: string): void {
  if (address !== undefined) {
    history.replaceState({ ...asRecord(history.state), below: [] }, '', `#${address}`)
  }
  location.reload()
}

function readEntry(): HistoryEntry | undefined {
  const state = asRecord(history.state)
  return 'step' in state
    ? {
        step: asNumber(state.step),
        floor: asNumber(state.floor),
        below: asList(state.below).map((path) => asText(path)),
      }
    : undefined
}
