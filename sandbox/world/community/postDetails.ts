/*
 * Builds the full record of a post for its own page by extending the list row with the body, the
 * place, the invited readers, the tips and the terms for reading answers. The row and the body
 * both leave out what the viewer has yet to pay for. `lookSetting` gives the price that was set on
 * the answers, while `lookRecord` tells whether this viewer owes it and has the balance for it.
 */
import { boardClasses } from './boards'
import { bountyCoin, COINS, LOOK_FREE } from './bounties'
import { ledger, toCents } from './ledger'
import { DEPARTMENT, userRecord } from './members'
import type { Post } from './post'
import { postRecord, withoutPaidParts } from './postRecords'
import { bit, pictureAddress, pictureRecord, type View } from './records'
import { mayLook } from './rights'

/**
 * Meant for text between tags; quotes stay as they are.
 */
export const escaped = (text: string): string =>
  text.replace(/[&<>]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;' })[sign] ?? sign)

/** The body: what somebody has formatted, or the paragraphs with the pictures between them. */
function bodyOf({ html, kind, paragraphs, pictures }: Post, origin: string): string {
  // Formatted HTML wins over paragraphs and pictures. `withoutPaidParts` clears it when the text
  // or the pictures are locked, and the body is then put together from what is left.
  if (html) return html
  const isIllustrated = kind === 'article' || kind === 'news'
  // The post page shows an article's cover above its text.
  const first = kind === 'article' && pictures.length <= 2 ? 1 : 0
  return paragraphs
    .map((text, place) => {
      // Each paragraph takes one picture by position. An article with two pictures puts the second
      // under its first paragraph; with three, the first goes there. Pictures beyond the number of
      // paragraphs don't appear.
      const picture = isIllustrated ? pictures[first + place] : undefined
      const drawn = picture ? `<p><img src="${pictureAddress(picture, origin)}" alt=""></p>` : ''
      return `<p>${escaped(text)}</p>${drawn}`
    })
    .join('')
}

/** A post in full, for its own page. */
export function postDetailRecord(whole: Post, view: View) {
  // `postRecord` below must get `whole`, since it makes the same cut itself: a half-free text cut
  // twice would shrink to a quarter.
  const post = withoutPaidParts(whole, view)
  // Splits "杭州市西湖区" into "杭州市" and "西湖区". The district may be missing, and a place without a city
  // leaves both empty, and the province with them. `post.area` is spread later, so the parts sent
  // by the editor win.
  const [, address_city = '', address_district = ''] = /^(.+?市)(.+?[区县])?/.exec(post.place ?? '') ?? []
  const [cover] = post.pictures.map((picture) => pictureRecord(picture, view.origin))
  return {
    ...postRecord(whole, view),
    content: bodyOf(post, view.origin),
    is_announce: 0,
    from: post.kind === 'news' ? 'HouTai' : 'android',
    create_new_time: Math.floor(post.time / 1000),
    video_url_width: cover?.width ?? 0,
    video_url_height: cover?.height ?? 0,
    class_id: post.classId,
    class_name: boardClasses.find(({ id }) => id === post.classId)?.name ?? '',
    look_jurisdiction: post.audience,
    see_user: post.invited.length ? post.invited.map((member) => userRecord(member, view.origin)) : '',
    see_department: post.invitesDepartment ? [{ id: DEPARTMENT.id, dep_name: DEPARTMENT.name }] : '',
    send_message: 0,
    audio_id: post.voice ? post.id : '',
    address_province: address_city && post.author.region,
    address_city,
    address_district,
    ...post.area,
    content_pay: bit(post.price?.coversText),
    reward_open: bit(post.takesTips),
    reward_user: {
      count: post.tippers?.size ?? 0,
      avatar: [...(post.tippers ?? [])].map(({ avatar }) => new URL(avatar, view.origin).href),
    },
    is_follow: bit(view.viewer?.follows.has(post.author.uid)),
    is_me: bit(post.author === view.viewer),
    answer_num: post.comments.filter(({ author }) => author !== post.author).length,
    accept_answer_id: post.acceptedAnswer ?? 0,
    award_score_type: post.award ? COINS[bountyCoin(post)].id : 0,
    ...lookSetting(post),
    answer_user: {
      can_look: bit(mayLook(view.viewer, post)),
      can_answer: bit(view.viewer && !post.acceptedAnswer),
      look: lookRecord(post, view),
    },
  }
}

/**
 * Closed answers and free ones both have a score of 0; the type tells them apart.
 */
function lookSetting({ look }: Post) {
  if (look === 'closed') return { look_score_type: 0, look_score: 0 }
  return { look_score_type: look ? COINS[look.currency].id : LOOK_FREE, look_score: look?.amount ?? 0 }
}

/**
 * A guest has no account, so nothing counts as enough for them. Balances are in hundredths, hence
 * `toCents`. For tokens `enough` is an object with the state of the wallet, for other currencies a
 * single flag.
 */
function lookRecord(post: Post, { world, viewer }: View) {
  if (!post.look || post.look === 'closed') return { need_pay: 0, pay_type: 0 }
  const { currency, amount } = post.look
  const account = viewer && ledger(world).of(viewer.uid)
  const isEnough = bit(account && account.balance(currency) >= toCents(amount))
  const fee = {
    need_pay: bit(!mayLook(viewer, post)),
    pay_score: amount,
    pay_type_name: COINS[currency].name,
  }
  if (currency !== 'token') return { ...fee, pay_type: 2, enough: isEnough }
  const enough = {
    isWalletOpen: bit(account?.payPassword),
    walletIosEnough: isEnough,
    walletOtherEnough: isEnough,
  }
  return { ...fee, pay_type: 1, enough }
}
