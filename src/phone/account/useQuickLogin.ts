import { type Component, shallowRef } from 'vue'
import IconApple from '~icons/ph/apple-logo-fill'
import IconWeixin from '~icons/ph/wechat-logo-fill'
import { asRecord } from '@/kit/data'
import { isAppInstalled, signIn } from '@/kit/devices'
import { failureText, isCancelled } from '@/kit/failure'
import { alert, toast } from '@/kit/feedback'
import { onShow, open } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { appLogin } from '@/phone/core/http'
import type { Consent } from './useConsent'
import { enterApp } from './useLogin'

/** Another account that a rider can log in with. */
export interface QuickOperate {
  fieldCode: 'weixin' | 'apple'
  fieldName: string
  icon: Component
  url: string
  /** How the binding page tells them apart. */
  loginType: string
  isOffered: () => boolean
  /** Asks the other app; answers what the back-end wants to know. */
  authorize: () => Promise<{ code: string; openId?: string }>
}

const quickOperateList: QuickOperate[] = [
  {
    fieldCode: 'weixin',
    fieldName: 'app.weixin',
    icon: IconWeixin,
    url: BaseUrl.wxLogin,
    loginType: 'wxLogin',
    isOffered: () => isAppInstalled({ package: 'com.tencent.mm', scheme: 'weixin://' }),
    authorize: signIn.weixin,
  },
  {
    fieldCode: 'apple',
    fieldName: 'app.apple',
    icon: IconApple,
    url: BaseUrl.appleIdLogin,
    loginType: 'appleLogin',
    isOffered: () => systemInfo().os === 'ios',
    async authorize() {
      const { identityToken, openid } = await signIn.apple()
      return { code: identityToken, openId: openid }
    },
  },
]

export function useQuickLogin({ protocolCheck, askConsent }: Consent) {
  const offered = shallowRef<QuickOperate[]>([])
  onShow(() => (offered.value = quickOperateList.filter(({ isOffered }) => isOffered())))

  async function quickOperateLogin(entry: QuickOperate): Promise<void> {
    if (!protocolCheck.value && !(await askConsent())) return
    const permit = await entry.authorize().catch((reason: unknown) => explain(entry, reason))
    if (!permit) return
    try {
      await enterApp(await appLogin(entry.url, permit))
    } catch (refusal) {
      // A stranger binds a phone number first, with what both sides know of the account.
      const { data } = asRecord(refusal)
      const transmitData = { ...permit, ...asRecord(data) }
      if (!data || !transmitData.openId) return
      await open(`/pages/login/thirdPartyLogin?loginType=${entry.loginType}`, { messages: { transmitData } })
    }
  }

  return { offered, quickOperateLogin }
}

async function explain({ fieldCode }: QuickOperate, reason: unknown): Promise<void> {
  if (isCancelled(reason)) return
  if (fieldCode === 'weixin') await alert(t('app.appTip80'))
  else toast(failureText(reason))
}
