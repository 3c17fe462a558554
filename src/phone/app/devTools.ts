import type { App } from 'vue'
import { WITH_STAND_INS } from '@/kit/standIns'
import { ENV } from '@/phone/core/http'

/** The panel drives the simulated phone and shows what components raised. Riders never get it. */
export function installDevTools(app: App): void {
  if (WITH_STAND_INS && ENV !== 'prod')
    void import('@/kit/panel').then(({ installPanel }) => installPanel(app))
}
