import { t } from '@/kit/text'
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
