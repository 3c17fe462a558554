import type { TokenSettings } from '@/community/api/wallet'

export function sellsTokens({ usable_range }: TokenSettings, isIos: boolean): boolean {
  return usable_range === 1 || (usable_range === 0 && isIos)
}

export function showsTokenCard(settings: TokenSettings, isIos: boolean): boolean {
  return settings.token_recharge && sellsTokens(settings, isIos)
}
