import { hideLoading, showLoading } from '@/kit/feedback'
import { getCurrentPages, type Query } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { browserKind, ownAddress, systemInfo } from '@/kit/system'
import { weiXinInvite } from '@/community/api/account'
import { getMessageList } from '@/community/api/messages'
import { censusClick } from '@/community/api/site'
import { registerPlatform } from '@/community/core/appConfig'
import { isResolve } from '@/community/core/globals'
import { readCommunityUser, readTokenTime } from '@/community/api/records/session'
import { useCommunity, useInit } from '@/community/store'
import { setCacheTime } from './cacheFlush'
import { redirectDesktop } from './desktopSite'
import { logInByBrowser } from './outsideLogins'
import { loadFontFace } from './surroundings'
import { countUser, startViewTimer, watchRouter } from './visits'

const ADVERTS = 60 * 60_000
const MESSAGES = 10_000

/** So long pages wait for the back-end's settings, and for adverts. */
const PATIENCE = 8000
const ADVERT_PATIENCE = 2000

/** A step that fails or hangs holds nobody back. */
function attempt(step: Promise<unknown>, patience = PATIENCE): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, patience)
    step.then(() => resolve(), resolve)
  })
}

/** Everything that happens once, beside the first page. Pages wait for `onLaunched`. */
export async function launch(): Promise<void> {
  const query = getCurrentPages()[0]?.options ?? {}
  await attempt(prepare(query))
  isResolve()
  hideLoading()
  startServices(query)
}

async function prepare(query: Query): Promise<void> {
  loadFontFace()
  markThirdLogin(query)
  restoreSession(query)
  void attempt(setCacheTime())
  await Promise.all([attempt(useInit().updateInitConfig()), ...startAdverts()])
  if (!webStorage.get('token')) await logInByBrowser(query)
}

/** Logins that another app began end on other pages. */
function markThirdLogin({ click_id }: Query): void {
  const isWeCom = browserKind() === 'wecom'
  if (isWeCom || ownAddress().includes('user/login-reg/user-protocol')) webStorage.set('isThirdLogin', true)
  // The desktop site comes next.
  if (isWeCom && click_id && systemInfo().deviceType === 'pc') showLoading()
}

function restoreSession({ click_id }: Query): void {
  const token = webStorage.get('token')
  if (typeof token !== 'string' || !token) return
  const community = useCommunity()
  const user = webStorage.get('userInfo')
  if (webStorage.get('thirdLoginType')) {
    // Nobody bound the phone that this login needs.
    community.logout()
    webStorage.remove('thirdLoginType')
  } else if (user) {
    community.loginAction({
      user: readCommunityUser(user),
      token,
      token_time: readTokenTime(webStorage.get('token_time')),
      noJump: true,
      isAuto: true,
    })
  }
  if (click_id) void attempt(censusClick({ id: click_id }))
}

function startAdverts(): Promise<void>[] {
  const community = useCommunity()
  const platform = systemInfo().os === 'ios' ? 'ios' : 'android'
  setInterval(() => attempt(community.getTableOpenAdvStore({ is_show: true, platform })), ADVERTS)
  return [
    community.getUniAd(),
    community.getInfomationAd(),
    community.getTableOpenAdvStore({ is_first: 1, is_show: true, platform }),
  ].map((load) => attempt(load, ADVERT_PATIENCE))
}

/** What the first page doesn't wait for. */
function startServices(query: Query): void {
  const community = useCommunity()
  community.setPlatform(registerPlatform())
  countUser()
  startViewTimer()
  takeInvitation(query)
  if (community.hasLogin) {
    void community.refreshMsg()
    setInterval(community.refreshMsg, MESSAGES)
    void attempt(showMessages())
  }
  if (!ownAddress().includes('isPC=1') && !redirectDesktop()) watchRouter()
}

async function showMessages(): Promise<void> {
  const { user_popup, popup_all_set } = useInit().config
  if (!user_popup || !popup_all_set) return
  const community = useCommunity()
  const { uid } = community.userInfo
  const messages = await getMessageList()
  // The phone may have logged its own rider in meanwhile.
  if (community.userInfo.uid !== uid) return
  community.changeNowMessage(messages)
  community.changeNowMessageIndex(0)
}

/** An invitation code has 7 characters, or 9 in quotes; authorisations bring longer ones. */
function takeInvitation({ code, scene }: Query): void {
  const given = code || scene || ''
  if (given.length !== 7 && given.length !== 9) return
  const invite_code = given.length === 9 ? given.replaceAll('"', '') : given
  webStorage.set('invite_code', invite_code)
  if (useCommunity().hasLogin) void attempt(weiXinInvite({ type: 1, invite_code }))
}
