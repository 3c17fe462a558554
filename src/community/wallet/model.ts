/*
 * Decides whether the token card shows: top-up must be switched on, and sellsTokens must accept
 * the settings for the platform.
 */
import type { TokenSettings } from '@/community/api/wallet'
import { sellsTokens } from '@/community/ui/payment/wallet'

export function showsTokenCard(settings: TokenSettings, isIos: boolean): boolean {
  return settings.token_recharge && sellsTokens(settings, isIos)
}
