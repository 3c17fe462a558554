import { ownAddress } from '@/kit/system'
import { useAccount, useInit } from '@/community/store'
import { cutString } from '@/community/core/format'

/** What a shared card shows and where it leads. */
export interface ShareContent {
  title: string
  desc: string
  link: string
  imgUrl: string
}

/** Ends with the site's name where the site wants that. */
export function shareTitle(title = ''): string {
  const { share_suffix, website_name } = useInit().config
  // A stroke of the script: it looks like a bar and can't be mistaken for one.
  return share_suffix ? `${cutString(title)}丨${website_name}` : title
}

/** This page, and who has shared it. */
function shareLink(): string {
  const { shareCode } = useAccount()
  const address = ownAddress()
  if (!shareCode) return address
  // WeChat marks shared links in front of the "#", where the route's own query doesn't begin.
  const hasQuery = address.replaceAll('?from=', '').includes('?')
  return `${address}${hasQuery ? '&' : '?'}code=${shareCode}`
}

/** For pages that say nothing of their own. */
export function defaultShare(): ShareContent {
  const { share_title, share_content, share_picture } = useInit().config
  return { title: shareTitle(share_title), desc: share_content, link: shareLink(), imgUrl: share_picture }
}
