import type { Page } from './page'

/** Tells a page how far it is scrolled, and once for each length that its end is near. */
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
