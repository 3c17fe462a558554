import { onScopeDispose, type Ref, watch } from 'vue'
import { bus } from '@/kit/bus'

/** While a popup is open, the phone's back key closes it instead of the page. */
export function useRouterPopup(isShown: Readonly<Ref<boolean>>, close: () => void): void {
  const leave = () => bus.emit('remove_router_popups', close)

  watch(isShown, (show) => (show ? bus.emit('add_router_popups', close) : leave()))
  onScopeDispose(() => isShown.value && leave())
}
