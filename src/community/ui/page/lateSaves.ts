import { onShow, usePage } from '@/kit/pages'
import { changesAnswered } from '@/community/core/http'

/** Loads at every show, and again if the member has left a form for this page before its answer came. */
export function onShowOrLateSave(load: () => unknown): void {
  onShow(load)
  onLateSave(load)
}

/** The second half of it, for a page that polls. */
export function onLateSave(load: () => unknown): void {
  const page = usePage()
  onShow(async () => {
    if ((await changesAnswered()) && page.isVisible) load()
  })
}
