import { useAccount, useInit } from '@/community/store'
import { cutString } from '@/community/core/format'
import { publicAddress } from '@/community/core/publicAddress'

/** What a shared card shows and where it leads. */
export interface ShareContent {
  title: string
  desc: string
  link: string
  imgUrl: string
}

/** Appends the site's name if `share_suffix` is on. */
export function shareTitle(title = ''): string {
  const { share_suffix, website_name } = useInit().config
  // The separator is the Chinese character 丨, not a vertical bar.
  return share_suffix ? [cutString(title), website_name].filter(Boolean).join('丨') : title
}

/** The current URL with the member's share code, in place of anybody else's, and without the way back of a form. */
export function shareLink(): string {
  const { shareCode } = useAccount()
  if (!shareCode) return publicAddress()
  const address = publicAddress()
    .replace(/([?&])((code=|from=%2F)[^&#]*&?)+/g, '$1')
    .replace(/[?&]$/, '')
  // WeChat adds "?from=" before the "#"; that isn't the route's query.
  const hasQuery = address.replaceAll('?from=', '').includes('?')
  return `${address}${hasQuery ? '&' : '?'}code=${shareCode}`
}

/** The share content of pages that don't set their own. */
export function defaultShare(): ShareContent {
  const { share_title, share_content, share_picture } = useInit().config
  return { title: shareTitle(share_title), desc: share_content, link: shareLink(), imgUrl: share_picture }
}
