import dayjs from 'dayjs'
import type { ActivityEvent } from '@/community/api/records/event'
import { translated } from '@/community/core/format'

const CONFIRM_ROUTE = 'packageC/activity/verification_sure'

export const periodOf = ({ start_time, end_time }: ActivityEvent): string => `${start_time} - ${end_time}`

/** The back-end's word for the phase that lists highlight. */
export const SIGN_UP_OPEN = '报名进行中'

const PHASES = {
  报名未开始: 'phase.ahead',
  [SIGN_UP_OPEN]: 'phase.signUp',
  报名已结束: 'phase.closed',
  活动进行中: 'phase.on',
  活动已结束: 'phase.over',
}

export const phaseText = ({ status_value }: ActivityEvent): string => translated(status_value, PHASES)

/** "05.10-05.12", or within one day "05.10 09:00-12:00". Times that can't be read stay as they came. */
export function shortPeriodOf({ start_time, end_time }: ActivityEvent): string {
  const [start, end] = [dayjs(start_time), dayjs(end_time)]
  if (!start.isValid() || !end.isValid()) return `${start_time}-${end_time}`
  return start.isSame(end, 'day')
    ? `${start.format('MM.DD HH:mm')}-${end.format('HH:mm')}`
    : `${start.format('MM.DD')}-${end.format('MM.DD')}`
}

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
