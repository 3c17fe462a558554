import { loadScript } from '@/kit/outsideScript'
import { settings } from '@/phone/core/settings'
import type { MapInterface } from './provider'

const PLUGIN = 'AMap.MarkerCluster'

const addScript = (path: string): Promise<void> => loadScript(settings.amapWeb + path)

/** The provider's script reads the security code when it starts. */
function presentSecurityCode(): void {
  if (settings.amapSecurityCode) window._AMapSecurityConfig = { securityJsCode: settings.amapSecurityCode }
}

/** The provider's map interface, from its script. */
export async function loadAmap(key: string): Promise<MapInterface> {
  if (!window.AMap) {
    presentSecurityCode()
    await addScript(`/maps?v=2.0&key=${encodeURIComponent(key)}&plugin=${PLUGIN}`)
  }
  if (!window.AMap) throw new Error('The script offers no maps.')
  return window.AMap
}

/**
 * Like `loadAmap`, through the provider's own loader. That refuses when the interface is there already, and for good once
 * it has failed.
 */
export async function loadAmapByLoader(key: string): Promise<MapInterface> {
  if (window.AMap) return window.AMap
  if (!window.AMapLoader) {
    presentSecurityCode()
    await addScript('/loader.js')
  }
  if (!window.AMapLoader) throw new Error('The script offers no loader.')
  return window.AMapLoader.load({ key, version: '2.0', plugins: [PLUGIN] }).catch(() => loadAmap(key))
}

/** The provider's controls. */
export async function loadAmapUI(): Promise<void> {
  if (!window.AMapUI) await addScript('/ui/1.1/main.js?v=1.1.1')
}
