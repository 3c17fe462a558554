import type { ActivityEvent } from '@/community/api/records/event'
import { siteWord } from '@/community/core/siteWords'

const CONFIRM_ROUTE = 'packageC/activity/verification_sure'

export const periodOf = ({ start_time, end_time }: ActivityEvent): string => `${start_time} - ${end_time}`

/** The phase that lists highlight. The back-end has no code for it. */
export const isSignUpOpen = ({ status_value }: ActivityEvent): boolean =>
  status_value === siteWord('报名进行中')

/** What a certificate's QR code holds. The page's origin only leads here if the community is served at a site's root. */
export function certificateLink(code: string, pageAddress: string, deployAddress: string): string {
  const { protocol, origin, pathname } = new URL(pageAddress)
  const isAtRoot = protocol.startsWith('http') && ['/', '/index.html'].includes(pathname)
  return `${isAtRoot ? `${origin}/#/` : deployAddress}${CONFIRM_ROUTE}?code=${code}`
}

/** The code in a scanned certificate. The address itself is never opened: anybody can print one. */
export function codeIn(scanned: string): string | undefined {
  const query = scanned.split(`${CONFIRM_ROUTE}?`)[1]
  return new URLSearchParams(query).get('code') || undefined
}
