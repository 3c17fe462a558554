import { systemInfo } from '@/kit/system'
import { getMyWallet, type TokenSettings, type WalletSummary } from '@/community/api/wallet'
import { needsLogin, Refused } from '@/community/core/http'

/** The wallet, or what the member has to do before it opens. */
export type WalletState =
  | { summary: WalletSummary; obstacle?: undefined }
  | { summary?: undefined; obstacle: 'no_phone' | 'no_password' | 'need_login'; info: string }

/** Rejects only if the request fails for another reason than an obstacle. */
export async function loadWallet(): Promise<WalletState> {
  try {
    return { summary: await getMyWallet() }
  } catch (reason) {
    if (!(reason instanceof Refused)) throw reason
    const { error_code } = reason.details
    if (needsLogin(reason)) return { obstacle: 'need_login', info: reason.message }
    if (error_code !== 'no_phone' && error_code !== 'no_password') throw reason
    return { obstacle: error_code, info: reason.message }
  }
}

export const isIos = (): boolean => systemInfo().os === 'ios'

/** Whether tokens can be bought on this platform. */
export function sellsTokens({ usable_range }: TokenSettings, onIos = isIos()): boolean {
  return usable_range === 1 || (usable_range === 0 && onIos)
}

/** Tokens count per platform. */
export function tokenBalance({
  token_ios,
  token_other,
}: Pick<WalletSummary, 'token_ios' | 'token_other'>): number {
  return isIos() ? token_ios : token_other
}
