import { onLoad, usePage } from '@/kit/pages'
import { switchTab, VEHICLE_TAB } from '@/phone/core/routes'

/**
 * The http(s) address in the page's `url` query, or "". Anyone can write a link to this page, and its site would look
 * like part of the app: so a page that the app didn't open gets "" and leaves for the first tab.
 */
export function useOutsideUrl(): string {
  const { query, hasOpener } = usePage()
  const { url = '' } = query
  if (!hasOpener) onLoad(() => switchTab(VEHICLE_TAB))
  return hasOpener && /^https?:\/\//i.test(url) ? url : ''
}
