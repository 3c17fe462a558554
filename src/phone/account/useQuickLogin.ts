import { type Component, shallowRef } from 'vue'
import IconApple from '~icons/ph/apple-logo-fill'
import IconWeixin from '~icons/ph/wechat-logo-fill'
import { delay } from '@/kit/delay'
import { isAppInstalled, signIn, supports } from '@/kit/devices'
import { Cancelled, isCancelled } from '@/kit/failure'
import { alert } from '@/kit/feedback'
import { onShow, useUntilVisible } from '@/kit/pages'
import { showFailure, useAction, useLatest } from '@/kit/state'
import { isAppHidden, onAppShow, systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { open } from '@/phone/core/routes'
import { type Authorization, logInWithProvider, type LoginProvider } from './api'
import type { Consent } from './useConsent'
import { enterApp } from './useLogin'

/** How long WeChat's answer may take once the rider is back, also on a weak network. */
const ANSWER_WAIT_MS = 10_000

/** Another account that a rider can log in with. */
export interface QuickOperate {
  fieldCode: LoginProvider
  fieldName: string
  icon: Component
  /** The provider's name in the query of the page that binds a phone number. */
  loginType: string
  /** The back-end's name for a binding to this provider. */
  socialType: string
  isOffered: () => boolean
  /** Asks the rider in the provider's app. */
  authorize: () => Promise<Authorization>
}

export const quickOperateList: QuickOperate[] = [
  {
    fieldCode: 'weixin',
    fieldName: 'app.weixin',
    icon: IconWeixin,
    loginType: 'wxLogin',
    socialType: 'wechat:mobile',
    isOffered: () => isAppInstalled({ package: 'com.tencent.mm', scheme: 'weixin://' }),
    authorize: () => Promise.race([signIn.weixin(), returnWithoutAnswer()]),
  },
  {
    fieldCode: 'apple',
    fieldName: 'app.apple',
    icon: IconApple,
    loginType: 'appleLogin',
    socialType: 'apple:mobile',
    isOffered: () => supports.accounts && systemInfo().os === 'ios',
    async authorize() {
      const { identityToken, openid } = await signIn.apple()
      return { code: identityToken, openId: openid }
    },
  },
]

/** WeChat answers as it leads back. Whoever returns by themselves gets no answer, and has to be able to ask again. */
function returnWithoutAnswer(): Promise<never> {
  const returns = useLatest()
  return new Promise((_, reject) => {
    const stop = onAppShow(async () => {
      const isLatest = returns.start()
      await delay(ANSWER_WAIT_MS)
      // Whoever has left again had only looked something up here, and may still answer.
      if (!isLatest() || isAppHidden()) return
      stop()
      reject(new Cancelled())
    })
  })
}

/** The providers that this phone can sign in with, looked up whenever the page shows. */
export function useOfferedAccounts() {
  const offered = shallowRef<QuickOperate[]>([])
  onShow(() => (offered.value = quickOperateList.filter(({ isOffered }) => isOffered())))
  return offered
}

export function useQuickLogin({ protocolCheck, askConsent }: Consent) {
  const offered = useOfferedAccounts()
  const untilVisible = useUntilVisible()

  const quickOperateLogin = useAction(async (entry: QuickOperate) => {
    if (!protocolCheck.value && !(await askConsent())) return
    const authorization = await entry.authorize().catch((reason: unknown) => explain(entry, reason))
    if (!authorization) return
    await untilVisible()
    const login = await logInWithProvider(entry.fieldCode, authorization)
    if (!('unbound' in login)) return enterApp(login)

    // An account without a rider is bound to a phone number first.
    const transmitData = { ...login.unbound, ...authorization }
    if (!transmitData.openId) return
    await untilVisible()
    await open('/pages/login/thirdPartyLogin', {
      query: { loginType: entry.loginType },
      messages: { transmitData },
    })
  })

  return { offered, quickOperateLogin }
}

async function explain({ fieldCode }: QuickOperate, reason: unknown): Promise<void> {
  if (isCancelled(reason)) return
  if (fieldCode === 'weixin') await alert(t('app.appTip80'))
  else showFailure(reason)
}
