/*
 * Links the member's account with those of other services, unlinks them and tells the state of
 * each. `change` looks a provider up in the loaded list and runs its entry in `BIND` or `UNBIND`.
 * DingTalk is linked without leaving the page, whereas WeChat and WeCom go to another address.
 * Their outcome is therefore handled when the page loads again: an error code is shown, a WeCom
 * code is redeemed, and only then is the list read.
 */
import { confirm, toast } from '@/kit/feedback'
import { addressOf, usePage } from '@/kit/pages'
import { settle, useAction, useRecord } from '@/kit/state'
import { browserKind, goToAddress } from '@/kit/system'
import { t } from '@/kit/text'
import {
  bindWechat,
  ddBindAccount,
  getBindWechatUrl,
  getLoginInfo,
  unbindOtherLogin,
  wechatBindDel,
} from '@/community/api/security'
import { weChatLogin } from '@/community/api/logins'
import { configBaseUrl } from '@/community/core/appConfig'
import { expectReturn } from '@/community/core/expectReturn'
import { leaveForLogin, takeLoginStart } from '@/community/core/login'
import { useAccount, useInit, useSession } from '@/community/store'
import { requestAuthCode } from '@/community/ui/browsers/dingTalk'
import { isWeixin } from '@/community/ui/browsers/weixin'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'

/**
 * The union is derived from this list, so a new provider fails the type check until `BIND` and
 * `UNBIND` have it too. The names also have to equal `sign` in the back-end's list and the keys of
 * the `security.` texts.
 */
export const PROVIDERS = ['weixin', 'dingding', 'apple_id', 'qy_weixin'] as const
export type Provider = (typeof PROVIDERS)[number]

const SECURITY_CENTRE = 'packageA/adminsafe/index'

/** Returns to the security centre without a query, so that an earlier outcome isn't shown again. */
export async function pullWechatAuthor(): Promise<void> {
  if (!isWeixin()) return toast(t('security.needsWeChat'))
  const address = await withSpinner(
    weChatLogin({
      url: `${configBaseUrl}agapi/Weixin/weChatOauthBind`,
      jumpUrl: addressOf(SECURITY_CENTRE),
    }),
  )
  // Comes before the navigation, after which this page's code may no longer run.
  expectReturn()
  goToAddress(address)
}

const BIND: Record<Provider, () => Promise<void> | void> = {
  weixin: pullWechatAuthor,
  async dingding() {
    if (browserKind() !== 'dingtalk') return toast(t('security.needsDingTalk'))
    // A failed request for the code counts as an empty one and ends quietly. A failure of
    // `ddBindAccount` is passed on to the caller.
    const code = await requestAuthCode(useInit().config.dd_auth_crop_id).catch(() => '')
    if (code) toast(await ddBindAccount({ code }))
  },
  apple_id: () => toast(t('security.needsApple')),
  async qy_weixin() {
    const address = await withSpinner(getBindWechatUrl({ back_url: `#/${SECURITY_CENTRE}` }))
    // The uid goes along so that `finishWeComBinding` can ask for a start by the same member.
    leaveForLogin('wecom', address, useSession().userInfo.uid)
  },
}

/**
 * The back-end's names for unlinking differ from `Provider`: `apple_id` is sent as `ios` and
 * `qy_weixin` as `wechat`.
 */
const UNBIND: Record<Provider, () => Promise<string>> = {
  weixin: wechatBindDel,
  dingding: () => unbindOtherLogin({ type: 'dingding' }),
  apple_id: () => unbindOtherLogin({ type: 'ios' }),
  qy_weixin: () => unbindOtherLogin({ type: 'wechat' }),
}

/** The member's accounts of other services, and the return from their authorisation pages. */
export function useOtherAccounts() {
  const { code, error_code } = usePage().query
  const account = useAccount()
  const bindings = useRecord(getLoginInfo)

  const bindingOf = (provider: Provider) => bindings.data?.find(({ sign }) => sign === provider)

  /** Nothing while it is unknown. */
  function stateText(provider: Provider): string {
    const binding = bindingOf(provider)
    // A linked account without a name still reads as bound. A provider that the loaded list lacks
    // counts as unbound.
    if (binding?.is_bind) return binding.name || t('security.bound')
    return bindings.data ? t('security.unbound') : ''
  }

  async function unbind(provider: Provider): Promise<void> {
    const content = t('security.unbindNote', { name: t(`security.${provider}`) })
    if (!(await confirm({ title: t('security.unbind'), content, danger: true }))) return
    const unlinking = settle({
      name: `unlink:${provider}`,
      send: UNBIND[provider],
      // Reads the list afresh instead of using `bindings`. The link is gone if the provider's
      // entry is missing or no longer bound.
      isDone: async () => !(await getLoginInfo()).some(({ sign, is_bind }) => sign === provider && is_bind),
      byAnyone: true,
    })
    toast((await spinUntil(unlinking)) ?? t('security.unbound'))
  }

  const change = useAction(async (provider: Provider) => {
    // Without the list it is unknown whether a tap means link or unlink. Such a tap only loads it,
    // or does nothing while it is loading, and the member has to tap again.
    if (!bindings.data) {
      if (!bindings.isLoading) await bindings.reload()
      if (bindings.failure) throw new Error(bindings.failure)
      return
    }
    await (bindingOf(provider)?.is_bind ? unbind(provider) : BIND[provider]())
    // Refreshes the list and the account's own record together. `allSettled` keeps a failed
    // refresh from making the finished change look failed.
    return spinUntil(Promise.allSettled([bindings.reload(), account.getBindAccount()]))
  })

  const finishWeComBinding = useAction(async () => {
    // The start is taken even if the address has no `code`. A `code` alone links nothing: it
    // counts only together with a start under this member's uid.
    const wasStarted = takeLoginStart('wecom', useSession().userInfo.uid)
    if (code && wasStarted) toast(await bindWechat({ code }))
  })

  onMemberLoad(async () => {
    if (error_code === '1') toast(t('security.weChatTaken'))
    await finishWeComBinding()
    // Comes last, so that the list already includes a link made just before.
    await bindings.reload()
  })

  return { stateText, change }
}
