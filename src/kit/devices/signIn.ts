import { WITH_STAND_INS } from '@/kit/standIns'
import { installation } from '@/kit/system/installation'
import { t } from '@/kit/text'
import { callDevice, failure } from './callDevice'
import { confirmInApp } from './otherApps'
import { simulation } from './simulation'

const wish = () => ({ title: t('device.signIn'), agree: t('device.allow') })

/** Third-party login. It only obtains the authorization, which the back-end exchanges for a session. */
export const signIn = {
  async weixin(): Promise<{ code: string }> {
    await confirmInApp('signIn', { app: 'wechat', ...wish() })
    return { code: `weixin-${installation.deviceId}` }
  },

  async apple(): Promise<{ identityToken: string; openid: string }> {
    await confirmInApp('signIn', { app: 'apple', ...wish() })
    return { identityToken: `apple-${installation.deviceId}`, openid: installation.deviceId }
  },
}

/** The one-tap login, in which the mobile carrier vouches for the SIM card's number. */
export const carrier = {
  isOffered: (): boolean => WITH_STAND_INS && simulation.installed.carrier,

  /** Rejects without a mobile data connection. */
  preLogin: (): Promise<void> =>
    callDevice('signIn', () => {
      if (WITH_STAND_INS && simulation.network === 'none') throw failure(2, t('device.failed'))
    }),

  /** Shows the carrier's screen, which closes once it is answered. */
  async login(): Promise<{ access_token: string; openid: string }> {
    await confirmInApp('signIn', { app: 'carrier', ...wish(), terms: t('device.carrierTerms') })
    return { access_token: `carrier-${installation.deviceId}`, openid: installation.deviceId }
  },
}
