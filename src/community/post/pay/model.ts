import { t } from '@/kit/text'
import { host } from '@/kit/webview'
import type { PostDetail } from '@/community/api/records/post'
import { isQuestion } from '@/community/comments'
import { price, unitAfter } from '@/community/core/format'
import type { InitConfig } from '@/community/store'
import { isIos } from '@/community/ui/payment/wallet'
import { isOwnPost } from '@/community/ui/post/postKinds'

/** "rmb" is money, "score" points. */
export type Currency = 'rmb' | 'token' | 'score'

/** By a post's `pay_type`. */
const CURRENCIES: Currency[] = ['rmb', 'score', 'token']

export const currencyOf = ({ pay_set }: PostDetail): Currency => CURRENCIES[pay_set.pay_type] ?? 'rmb'

/** The phone app on iOS may sell content only for tokens. A list's snapshot doesn't know the price yet. */
export const isPayBtn = (post: PostDetail): boolean =>
  post.need_pay &&
  post.pay_set.pay_amount !== '' &&
  (!(host.isPhone() && isIos()) || currencyOf(post) === 'token')

export function postPayButtonContent(post: PostDetail, config: InitConfig): string {
  const { pay_amount, content_pay, file_pay, picture_pay } = post.pay_set
  const currency = currencyOf(post)
  const unit = currency === 'score' ? config.com_thread_pay_score_name : config.token_name
  // A text that is withheld whole arrives empty.
  const parts = [
    content_pay && 'text',
    file_pay && post.file.length && 'files',
    picture_pay && post.image.length && 'pictures',
  ]
    .filter(Boolean)
    .map((part) => t(`postPay.${part}`))
    .join(t('postPay.and'))
  return t(currency === 'rmb' ? 'postPay.unlockForMoney' : 'postPay.unlock', {
    amount: price(pay_amount),
    unit: unitAfter(pay_amount, unit),
    parts,
  })
}

export function mayTip(post: PostDetail, { reward_open, reward_use_range, open_list }: InitConfig): boolean {
  const places = host.isPhone() ? ['H5', isIos() ? 'iOS-APP' : 'Android-APP'] : ['H5']
  const isOffered =
    reward_open &&
    open_list.includes('thread_reward') &&
    places.some((place) => reward_use_range.includes(place))
  return isOffered && post.reward_open && Boolean(post.user.uid) && !isOwnPost(post)
}

/** Whether the viewer has yet to pay for a question's answers. */
export function costsToLook(post: PostDetail): boolean {
  const { can_look, look } = post.answer_user
  return isQuestion(post) && !can_look && look.need_pay && look.pay_type > 0
}

/** Why a typed tip can't be given, if it can't. */
export function amountProblem(
  input: string,
  { reward_single_min: min, reward_single_max: max }: InitConfig,
): string | undefined {
  const amount = Number(input)
  if (!/^\d+(\.\d{0,2})?$/.test(input)) return t('tipping.needsAmount')
  if (max && amount > max) return t('tipping.tooMuch', { amount: max })
  if (amount < min) return t('tipping.tooLittle', { amount: min })
  return amount ? undefined : t('tipping.needsAmount')
}
