import { bus } from '@/kit/bus'
import { onHide, onShow } from '@/kit/pages'

declare module '@/kit/bus' {
  interface BusEvents {
    reloadImg: []
  }
}

/** Has the pictures that failed load again when the page comes back into view. */
export function useReloadImg(): void {
  let wasHidden = false
  onHide(() => (wasHidden = true))
  onShow(() => {
    if (wasHidden) bus.emit('reloadImg')
    wasHidden = false
  })
}
