import type { BrowserKind } from '@/kit/system'
import type { InitConfig } from '@/community/store'
import type { AccountType } from '@/community/ui/login/accounts'

export type LoginSet = InitConfig['login_set']
export type Provider = 'apple_id' | 'weixin' | 'qy_weixin' | 'dingding'

export const INVITE_CODE_LENGTH = 7
export const PASSWORD_LENGTH = { min: 6, max: 14 }

export const hasPasswordLogin = ({ mobile_password, email }: LoginSet): boolean =>
  mobile_password.status || email.status

/** The kinds of account that can be registered with a password. */
export function registrationTypes({ mobile_password, email }: LoginSet): AccountType[] {
  const types: AccountType[] = []
  if (mobile_password.status && mobile_password.is_register) types.push('mobile')
  if (email.status && email.is_register) types.push('email')
  return types
}

export const offersRegistration = ({ login_set, register_way }: InitConfig): boolean =>
  (login_set.mobile_password.is_register || login_set.email.is_register) && register_way < 2

export const isNewPassword = (password: string): boolean =>
  password.length >= PASSWORD_LENGTH.min && /\d/.test(password) && /[a-z]/i.test(password)

/** WeCom's browser is also a WeChat browser. */
export const isInWeChat = (browser: BrowserKind): boolean => browser === 'wechat' || browser === 'wecom'

/** The large buttons of a site that has no login of its own. */
export function mainProviders(set: LoginSet, browser: BrowserKind): Provider[] {
  const { apple_id, weixin, qy_weixin, dingding } = set
  const suitsWeChat = isInWeChat(browser) || !(apple_id.status && dingding.status)
  const suits: Record<Provider, boolean> = {
    apple_id: !weixin.status && !dingding.status,
    weixin: suitsWeChat,
    qy_weixin: suitsWeChat,
    dingding: browser === 'dingtalk' || !(apple_id.status || weixin.status || qy_weixin.status),
  }
  const order: Provider[] = ['apple_id', 'weixin', 'qy_weixin', 'dingding']
  return order.filter((provider) => set[provider].status && suits[provider])
}

/** The provider whose mark stands in the bar, and those that wait in its sheet. */
export function barProviders(set: LoginSet, browser: BrowserKind): { mark?: Provider; more: Provider[] } {
  const isOn = (provider: Provider) => set[provider].status
  const preferred: Provider[] = browser === 'wecom' ? ['qy_weixin', 'weixin'] : ['weixin', 'qy_weixin']
  const [mark, ...others] = preferred.filter(isOn)
  return { mark, more: isOn('dingding') ? ['dingding', ...others] : others }
}

/** Spaces around the name count towards its length. */
export function isNickname(
  name: string,
  { nickname_long_small, nickname_long_big }: Pick<InitConfig, 'nickname_long_small' | 'nickname_long_big'>,
): boolean {
  return name.length >= nickname_long_small && name.length <= nickname_long_big && !/^\d+$/.test(name)
}
