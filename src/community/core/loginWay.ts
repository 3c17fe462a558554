import { asText } from '@/kit/data'
import { open, relaunch } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { goToAddress, ownAddress } from '@/kit/system'
import { host } from '@/kit/webview'
import { postToPhone } from '@/kit/webview/bridge'
import { loginPage } from './appConfig'
import { getCurrentPageUrlWithArgs } from './navigation'

/** Remembers the page to return to after the login. */
export function rememberPage(): void {
  const page = getCurrentPageUrlWithArgs()
  if (!page.includes('/user/login-reg')) webStorage.set('loginRedirectUrl', page)
}

/** Leaves for the login, which is another platform's job where the community is docked to one. */
export function navToLoginUrl(reLaunch = false, url = loginPage): void {
  const isDocked = Boolean(webStorage.get('thirdPartyAccessSwitch'))
  const platform = asText(webStorage.get('thirdPartyLoginUrl'))
  if (isDocked && platform) {
    goToAddress(`${platform}?dbredirect=${encodeURIComponent(ownAddress())}`)
  } else if (isDocked && host.isPhone()) {
    // The phone knows its rider: it opens the community anew, logged in.
    postToPhone({ action: 'reloadPage' })
  } else if (!getCurrentPageUrlWithArgs().startsWith(url)) {
    // Several requests may be refused at once: one login answers them all.
    rememberPage()
    void (reLaunch ? relaunch(url) : open(url)).catch(() => {})
  }
}
