import { onScopeDispose, shallowRef } from 'vue'
import { type NetworkStatus, onNetworkChange } from '@/kit/network'

/** The phone's network for as long as the page lives; not connected until the phone reports a change. */
export function useNetworkStatus() {
  const networkStatus = shallowRef<NetworkStatus>({ isConnected: false, networkType: '' })
  onScopeDispose(onNetworkChange((status) => (networkStatus.value = status)))
  return { networkStatus }
}
