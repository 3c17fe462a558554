import { onScopeDispose, watch } from 'vue'
import { asList, asNumber, asRecord, asText } from '@/kit/data'
import { documentPath, readAddress } from './address'
import type { Page } from './page'
import type { PageStack } from './stack'

/** What an entry of the browser's history remembers. */
interface Place {
  /** Our entries are counted from 0. */
  step: number
  /** Paths of the pages below. After a reload they are gone, but the browser's back still leads there. */
  below: string[]
}

/**
 * Keeps the document's address on the top page, and turns the browser's back into a person's.
 * Whatever the stack does, our history is two entries: the upper one shows, and a step down to the lower one is
 * noticed and undone at once. So nothing ever has to be rewound, and a refused back leaves the address alone.
 * In a frame the history belongs to the document around it, which drives back by calls: there we add no entry.
 */
export function useBrowserHistory(stack: PageStack): void {
  const isFramed = window.parent !== window
  let step = 0
  let first: Page | undefined
  let behind: string[] = []

  function write(method: 'pushState' | 'replaceState'): void {
    const main = stack.mainPlace
    const left = stack.pages[0] === first ? behind : []
    const below = [...left, ...stack.pages.slice(0, main).map(({ path }) => path)]
    history[method]({ step, below } satisfies Place, '', `#/${stack.pages[main]?.path ?? ''}`)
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
    const place = readPlace()
    if (!place) return followAddress()
    const isBack = place.step < step
    step = Math.max(place.step, 1)
    if (!isFramed) write(place.step === 0 ? 'pushState' : 'replaceState')
    if (isBack) goBack()
  }

  /** A person typed an address, or followed a plain link: the page stands alone, as after a fresh start. */
  function followAddress(): void {
    if (!isFramed) step++
    const path = documentPath()
    if (stack.routeOf(path)) startAt(path, [...behind, ...stack.pages.map((page) => page.path)])
    else write('replaceState')
  }

  const place = readPlace()
  const path = documentPath()
  startAt(stack.routeOf(path) ? path : stack.options.entry, place?.below ?? [])
  step = place?.step ?? 0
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

function readPlace(): Place | undefined {
  const state = asRecord(history.state)
  return 'step' in state
    ? { step: asNumber(state.step), below: asList(state.below).map((path) => asText(path)) }
    : undefined
}
