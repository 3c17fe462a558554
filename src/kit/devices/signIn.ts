import { t } from '@/kit/text'
import { agreeIn } from './otherApps'
import { simulation } from './simulation'

const wish = () => ({ title: t('device.signIn'), agree: t('device.allow') })

/** Signing in with another account: only its authorization, which the back-end turns into a login. */
export const signIn = {
  async weixin(): Promise<{ code: string }> {
    await agreeIn('signIn', { app: 'wechat', ...wish() })
    return { code: `weixin-${simulation.deviceId}` }
  },

  async apple(): Promise<{ identityToken: string; openid: string }> {
    await agreeIn('signIn', { app: 'apple', ...wish() })
    return { identityToken: `apple-${simulation.deviceId}`, openid: simulation.deviceId }
  },
}
