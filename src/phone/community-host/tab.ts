import { asRecord, asText } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { UserUtil } from '@/phone/core/http'
import { prepareTab } from '@/phone/core/routes'

const COMMUNITY_TAB = '/pages/webview/webview1'
/** A page that switches to the tab stores the route under this key. It is used once. */
const OPTIONS_KEY = `${COMMUNITY_TAB}:options`
const WAS_OPENED_KEY = `${COMMUNITY_TAB}:wasOpened`

/** The route that was left for the tab, if any. */
export function takeTabRoute(): string | undefined {
  const { pageRoute } = asRecord(phoneStorage.get(OPTIONS_KEY))
  phoneStorage.remove(OPTIONS_KEY)
  return asText(pageRoute) || undefined
}

export function rememberTabUse(): void {
  phoneStorage.set(WAS_OPENED_KEY, true)
}

/** Loads the community behind the other tabs, except on a phone where nobody has ever opened it. */
export function prepareCommunityTab(): void {
  if (UserUtil.isLogin() && phoneStorage.get(WAS_OPENED_KEY)) void prepareTab(COMMUNITY_TAB)
}
