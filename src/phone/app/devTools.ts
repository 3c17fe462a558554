import type { App } from 'vue'
import { asRecord } from '@/kit/data'
import { WITH_STAND_INS } from '@/kit/standIns'
import { phoneStorage } from '@/kit/storage'
import { ENV, UserUtil, userTokenStr } from '@/phone/core/http'

/** The panel drives the simulated phone and lists component errors. Riders never get it. */
export function installDevTools(app: App): void {
  if (WITH_STAND_INS && ENV !== 'prod') {
    void import('@/kit/panel').then(({ installPanel }) => installPanel(app))
    void import('./simulatedPush').then(({ relaySimulatedPushes }) => relaySimulatedPushes())
  }
}

/** Journeys skip the login form. They can't write to the protected storage, so they leave the session here. */
export function takePresetLogin(): void {
  if (!WITH_STAND_INS || ENV === 'prod') return
  const { user, token } = asRecord(phoneStorage.get('presetLogin'))
  if (!token) return
  phoneStorage.remove('presetLogin')
  UserUtil.save({ ...asRecord(user), [userTokenStr]: token })
}
