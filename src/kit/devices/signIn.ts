import { t } from '@/kit/text'
import { callDevice, failure } from './callDevice'
import { confirmInApp } from './otherApps'
import { simulation } from './simulation'

const wish = () => ({ title: t('device.signIn'), agree: t('device.allow') })

/** Third-party login. It only obtains the authorization, which the back-end exchanges for a session. */
export const signIn = {
  async weixin(): Promise<{ code: string }> {
    await confirmInApp('signIn', { app: 'wechat', ...wish() })
    return { code: `weixin-${simulation.deviceId}` }
  },

  async apple(): Promise<{ identityToken: string; openid: string }> {
    await confirmInApp('signIn', { app: 'apple', ...wish() })
    return { identityToken: `apple-${simulation.deviceId}`, openid: simulation.deviceId }
  },
}

/** The one-tap login, in which the mobile carrier vouches for the SIM card's number. */
export const carrier = {
  isOffered: (): boolean => simulation.installed.carrier,

  /** Rejects without a mobile data connection. */
  preLogin: (): Promise<void> =>
    callDevice('signIn', () => {
      if (simulation.network === 'none') throw failure(2, t('device.failed'))
    }),

  /** Shows the carrier's screen, which closes once it is answered. */
  async login(): Promise<{ access_token: string; openid: string }> {
    await confirmInApp('signIn', { app: 'carrier', ...wish(), terms: t('device.carrierTerms') })
    return { access_token: `carrier-${simulation.deviceId}`, openid: simulation.deviceId }
  },
}
