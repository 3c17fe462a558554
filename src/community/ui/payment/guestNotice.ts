import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import { navToLoginUrl } from '@/community/core/login'
import { isMember } from '../viewer'
import { isIos } from './wallet'

/** Warns a guest on an iPhone before a purchase. Resolves with whether the purchase goes on. */
export async function warnGuestBuyer(): Promise<boolean> {
  if (isMember() || !isIos()) return true
  const choice = await choose({
    content: t('guestBuy.warning'),
    entries: [{ text: t('guestBuy.logIn'), color: 'var(--accent-text)' }, t('guestBuy.pay')],
  })
  if (choice === 0) navToLoginUrl()
  return choice === 1
}
