import { watch } from 'vue'
import { hideLoading, showLoading } from '@/kit/feedback'
import { shareLogin, showUser } from '@/kit/login'
import { networkAtRest } from '@/kit/network'
import { getCurrentPages, type Query, restart } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { browserKind, isAppHidden, ownAddress, systemInfo } from '@/kit/system'
import { host } from '@/kit/webview'
import { weiXinInvite } from '@/community/api/account'
import { readCommunityUser, readTokenTime } from '@/community/api/records/session'
import { censusClick } from '@/community/api/site'
import { registerPlatform } from '@/community/core/appConfig'
import { storedMember } from '@/community/core/http'
import { keepTrying } from '@/community/core/keepTrying'
import { isResolve } from '@/community/core/launched'
import { reopenByPhone } from '@/community/core/login'
import { AUTO_LOGIN } from '@/community/core/navigation/back'
import { useAdverts } from '@/community/home'
import { useInit, useSession, useUnread } from '@/community/store'
import { getUrlCode } from './address'
import { setCacheTime } from './cacheFlush'
import { useMessageBanner } from './messageBanner'
import { useShell } from './store'
import { applyDocumentFilter, loadFontFace } from './document'
import { countUser, startViewTimer, watchRouter } from './visits'

const ADVERT_REFRESH_MS = 60 * 60_000
const UNREAD_POLL_MS = 10_000

const LAUNCH_TIMEOUT_MS = 8000

/** Resolves when the step succeeds, fails or times out, so that no step can block the launch. */
function attempt(step: Promise<unknown>): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, LAUNCH_TIMEOUT_MS)
    step.then(() => resolve(), resolve)
  })
}

/** Runs the start-up steps while the first page loads. Pages wait for `onLaunched`. */
export async function launch(): Promise<void> {
  const query = getCurrentPages()[0]?.options ?? {}
  await attempt(prepare(query))
  isResolve()
  hideLoading()
  startServices(query)
}

async function prepare(query: Query): Promise<void> {
  applyDocumentFilter()
  markThirdLogin(query)
  if (!isLoggedInByPhone()) {
    showUser(storedMember())
    restoreSession(query)
  }
  shareLogin({ storedUser: storedMember, restart: host.isPhone() ? reopenByPhone : restart })
  // The first posts go before them.
  void networkAtRest().then(() => {
    loadFontFace()
    void attempt(setCacheTime())
    startAdverts()
  })
  await attempt(useInit().updateInitConfig())
  if (!isGuest() || !mayLogInByBrowser()) return
  const loadLogins = () => import('./browserLogins')
  await keepTrying(loadLogins, isGuest)
  // The visitor may have logged in meanwhile.
  if (isGuest()) await (await loadLogins()).logInByBrowser(query)
}

const isGuest = () => !webStorage.get('token')

/** WeCom, DingTalk and WeChat have logins of their own. A plain browser only comes back from one. */
const mayLogInByBrowser = () => browserKind() !== 'plain' || Boolean(getUrlCode().state)

/** Flags a login that another app started: it ends on a different page than our own login. */
function markThirdLogin({ click_id }: Query): void {
  const isWeCom = browserKind() === 'wecom'
  if (isWeCom || ownAddress().includes('user/login-reg/user-protocol')) webStorage.set('isThirdLogin', true)
  // A redirect to the desktop site follows.
  if (isWeCom && click_id && systemInfo().deviceType === 'pc') showLoading()
}

/** Whether the first page gets the session from the phone. */
const isLoggedInByPhone = () => host.hasOpened() && getCurrentPages()[0]?.route === AUTO_LOGIN

function restoreSession({ click_id }: Query): void {
  const token = webStorage.get('token')
  if (typeof token !== 'string' || !token) return
  const session = useSession()
  const user = webStorage.get('userInfo')
  if (webStorage.get('thirdLoginType')) {
    // The login was abandoned before the required phone number was bound.
    session.logout()
    webStorage.remove('thirdLoginType')
  } else if (user) {
    session.loginAction({
      user: readCommunityUser(user),
      token,
      token_time: readTokenTime(webStorage.get('token_time')),
      noJump: true,
      isAuto: true,
    })
  }
  if (click_id) void attempt(censusClick({ id: click_id }))
}

function startAdverts(): void {
  const adverts = useAdverts()
  const platform = systemInfo().os === 'ios' ? 'ios' : 'android'
  setInterval(() => attempt(adverts.getTableOpenAdvStore({ is_show: true, platform })), ADVERT_REFRESH_MS)
  // Without the gap between them, an advert would follow every post.
  void attempt(adverts.getInfomationAd()).then(() => attempt(adverts.getUniAd()))
  void attempt(adverts.getTableOpenAdvStore({ is_first: 1, is_show: true, platform }))
}

/** Starts the background work that the first page doesn't wait for. */
function startServices(query: Query): void {
  const init = useInit()
  // Without the configuration, every feature would stay off. It is for guests, too, so no refusal of it is meant to last.
  void keepTrying(init.updateInitConfig, () => !init.isLoaded, { evenRefused: true })
  useShell().setPlatform(registerPlatform())
  countUser()
  startViewTimer()
  // A shared link may carry its code in front of the route.
  takeInvitation({ ...getUrlCode(), ...query })
  followMessages()
  void attempt(countVisits())
}

/** A visitor with a large screen may be sent to the desktop site, which counts its own visits. */
async function countVisits(): Promise<void> {
  if (ownAddress().includes('isPC=1')) return
  const isLeaving = systemInfo().deviceType === 'pc' && (await import('./desktopSite')).redirectDesktop()
  if (!isLeaving) watchRouter()
}

/** Starts anew with every login: inside the phone app, the session comes after the launch. */
function followMessages(): void {
  const session = useSession()
  const { refreshMsg } = useUnread()
  const banner = useMessageBanner()
  const member = () => session.hasLogin && session.userInfo.uid

  watch(member, (uid) => uid && void attempt(banner.load()), { immediate: true })
  // Not while the phone shows another of its pages, where the community lives on for hours.
  watch(
    () => !isAppHidden() && member(),
    (uid, _, onCleanup) => {
      if (!uid) return
      void refreshMsg()
      const timer = setInterval(refreshMsg, UNREAD_POLL_MS)
      onCleanup(() => clearInterval(timer))
    },
    { immediate: true },
  )
}

/** An invitation code has 7 characters, or 9 with quotes. Longer codes are authorisation codes. */
function takeInvitation({ code, scene }: Query): void {
  const given = code || scene || ''
  if (given.length !== 7 && given.length !== 9) return
  const invite_code = given.length === 9 ? given.replaceAll('"', '') : given
  webStorage.set('invite_code', invite_code)
  if (useSession().hasLogin) void attempt(weiXinInvite({ type: 1, invite_code }))
}
