import type { Page } from './page'

/** Returns a scroll listener that fires `onScroll`, and `onReachBottom` once for each content height. */
export function useReach({ hooks, style, state }: Page): (event: Event) => void {
  let reached = 0

  return ({ currentTarget }) => {
    if (!(currentTarget instanceof HTMLElement)) return
    const { scrollTop, scrollHeight, clientHeight } = currentTarget
    state.isScrolled = scrollTop > 0
    hooks.scroll.run(scrollTop)
    const isNearEnd = scrollHeight - scrollTop - clientHeight <= style.reachBottomDistance
    if (isNearEnd && reached !== scrollHeight) hooks.reachBottom.run()
    reached = isNearEnd ? scrollHeight : 0
  }
}
