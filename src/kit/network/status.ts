import { asRecord } from '@/kit/data'
import { Emitter } from '@/kit/emitter'
import { endWithOwner } from '@/kit/pages/current'
import type { NetworkStatus } from './types'

/** A phone reports a network a moment before requests get through, so the report is repeated. */
const SETTLE_DELAY_MS = 3000

const changes = new Emitter<{ change: [] }>()
let simulated: NetworkStatus | undefined

export function networkStatus(): NetworkStatus {
  if (simulated) return simulated
  if (!navigator.onLine) return { isConnected: false, networkType: 'none' }
  const { type } = asRecord('connection' in navigator && navigator.connection)
  return { isConnected: true, networkType: type === 'cellular' ? '4g' : 'wifi' }
}

export function onNetworkChange(listener: (status: NetworkStatus) => void): () => void {
  return changes.on('change', () => listener(networkStatus()))
}

/** Runs whenever the phone reports a working network, until the calling page, component or store ends. */
export function onReconnect(listener: () => void): void {
  endWithOwner(onNetworkChange(({ isConnected }) => isConnected && listener()))
}

/** Overrides the reported status, for the simulated phone. Requests are still sent. */
export function setNetworkStatus(status: NetworkStatus | undefined): void {
  simulated = status
  changes.emit('change')
}

addEventListener('online', () => {
  changes.emit('change')
  setTimeout(() => changes.emit('change'), SETTLE_DELAY_MS)
})
addEventListener('offline', () => changes.emit('change'))
