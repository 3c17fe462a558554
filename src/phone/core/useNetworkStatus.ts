import { onScopeDispose, shallowRef } from 'vue'
import { type NetworkStatus, onNetworkChange } from '@/kit/network'

/**
 * Follows network changes while the page lives. It reads as disconnected until the first change is reported.
 * @public
 */
export function useNetworkStatus() {
  const networkStatus = shallowRef<NetworkStatus>({ isConnected: false, networkType: '' })
  onScopeDispose(onNetworkChange((status) => (networkStatus.value = status)))
  return { networkStatus }
}
