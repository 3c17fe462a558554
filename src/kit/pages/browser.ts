import { onScopeDispose, watch } from 'vue'
import { asList, asNumber, asRecord, asText } from '@/kit/data'
import { documentPath, readAddress } from './address'
import type { Page } from './page'
import type { PageStack } from './stack'

/** The state stored in a browser history entry. */
interface HistoryEntry {
  /** The index among the app's own entries, from 0. */
  step: number
  /** Paths of the pages below. After a reload they are gone, but the browser's back still leads there. */
  below: string[]
}

/**
 * Keeps the URL in step with the top page, and turns the browser's back button into a back request.
 * The app holds two history entries however deep the stack is. It stays on the upper one; a step back to the lower is
 * noticed and undone at once. So nothing ever has to be rewound, and a refused back leaves the address alone.
 * Inside a frame no entry is added: the parent document owns the history and sends back requests itself.
 */
export function useBrowserHistory(stack: PageStack): void {
  const isFramed = window.parent !== window
  let step = 0
  let first: Page | undefined
  let behind: string[] = []

  function write(method: 'pushState' | 'replaceState'): void {
    const main = stack.mainIndex
    const left = stack.pages[0] === first ? behind : []
    const below = [...left, ...stack.pages.slice(0, main).map(({ path }) => path)]
    history[method]({ step, below } satisfies HistoryEntry, '', `#/${stack.pages[main]?.path ?? ''}`)
  }

  function startAt(path: string, below: string[]): void {
    void stack.startWith(readAddress(path))
    first = stack.pages[0]
    behind = below
  }

  function goBack(): void {
    if (stack.pages.length > 1) {
      stack.back(1, 'person').catch(() => {})
    } else if (stack.mayGoBack('person')) {
      const path = stack.top === first ? behind.at(-1) : undefined
      if (path === undefined) history.go(-step - 1)
      else startAt(path, behind.slice(0, -1))
    }
  }

  function follow(): void {
    const entry = readEntry()
    if (!entry) return followAddress()
    const isBack = entry.step < step
    step = Math.max(entry.step, 1)
    if (!isFramed) write(entry.step === 0 ? 'pushState' : 'replaceState')
    if (isBack) goBack()
  }

  /** The user typed a URL or followed a plain link: that page becomes the only one on the stack. */
  function followAddress(): void {
    if (!isFramed) step++
    const path = documentPath()
    if (stack.routeOf(path)) startAt(path, [...behind, ...stack.pages.map((page) => page.path)])
    else write('replaceState')
  }

  const entry = readEntry()
  const path = documentPath()
  startAt(stack.routeOf(path) ? path : stack.options.entry, entry?.below ?? [])
  step = entry?.step ?? 0
  write('replaceState')
  if (!isFramed && step === 0) {
    step = 1
    write('pushState')
  }

  watch(
    () => stack.pages.map((page) => page.path).join('\n'),
    () => write('replaceState'),
  )
  window.addEventListener('popstate', follow)
  onScopeDispose(() => window.removeEventListener('popstate', follow))
}

function readEntry(): HistoryEntry | undefined {
  const state = asRecord(history.state)
  return 'step' in state
    ? { step: asNumber(state.step), below: asList(state.below).map((path) => asText(path)) }
    : undefined
}
