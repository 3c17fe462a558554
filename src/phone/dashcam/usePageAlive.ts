import { type Ref, ref } from 'vue'
import { onHide, onShow, onUnload } from '@/kit/pages'
import { releaseDvrNavLock } from './navigation'

/** True from show to hide or unload. Showing or leaving the page also releases the navigation guard. */
export function usePageAlive(): Readonly<Ref<boolean>> {
  const pageAlive = ref(false)
  onShow(() => {
    pageAlive.value = true
    releaseDvrNavLock()
  })
  onHide(() => (pageAlive.value = false))
  onUnload(() => {
    pageAlive.value = false
    releaseDvrNavLock()
  })
  return pageAlive
}
