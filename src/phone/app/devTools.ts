import type { App } from 'vue'
import { installPanel } from '@/kit/panel'
import { ENV } from '@/phone/core/http'

/** The panel drives the simulated phone and shows what components raised. Riders never get it. */
export function installDevTools(app: App): void {
  if (ENV !== 'prod') installPanel(app)
}
