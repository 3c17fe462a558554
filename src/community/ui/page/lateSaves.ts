import { bus } from '@/kit/bus'
import { onShow, usePage } from '@/kit/pages'

declare module '@/kit/bus' {
  interface BusEvents {
    /** A form was saved after the member had left it. */
    savedLate: []
  }
}

/** For a form. Call the returned function once it is saved: the page that shows by then may list what it holds. */
export function useLateSave(): () => void {
  const page = usePage()
  return () => {
    if (!page.isVisible) bus.emit('savedLate')
  }
}

/** Loads at every show, and when a form is saved that the member has left for this page. */
export function onShowOrLateSave(load: () => unknown): void {
  onShow(load)
  onLateSave(load)
}

/** The second half of it, for a page that polls. */
export function onLateSave(load: () => unknown): void {
  const page = usePage()
  bus.on('savedLate', () => {
    if (page.isVisible) load()
  })
}
