import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { asText } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { byAddress } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { isMustBindPhone } from '@/community/api/logins'
import { getUserInfo } from '@/community/api/members'
import { needsLogin } from '@/community/core/http'
import { keepTrying } from '@/community/core/keepTrying'
import { navToLoginUrl } from '@/community/core/login'
import {
  type CommunityUser,
  type LoginSession,
  readCommunityUser,
  readTokenTime,
} from '@/community/api/records/session'
import { HOME } from '@/community/core/navigation'
import { open, relaunch } from '@/community/core/routes'
import { useAccount } from './account'
import { useInit } from './init'
import { handDraftsTo, resetMemberState, useLatestInSession } from './memberState'

export type LoginPayload = Pick<LoginSession, 'user' | 'token' | 'token_time'> &
  Partial<LoginSession> & {
    /** Stay on this page. */
    noJump?: boolean
    /** The session comes from storage, not from a login. */
    isAuto?: boolean
    ddLogin?: boolean
    /** Runs once the session is stored; the caller opens the next page itself. */
    successCallback?: () => void
  }

export type TemporaryLogin = Pick<LoginSession, 'user' | 'token' | 'token_time'> & { reg_time?: boolean }

export const SESSION_KEYS = ['token', 'token_time', 'userInfo']
/** A session with less time left counts as expired. */
const EXPIRY_MARGIN_SECONDS = 15
const LOGIN_REDIRECT_DELAY_MS = 600

const nobody = (): CommunityUser => readCommunityUser({})

/** Who is signed in. */
export const useSession = defineStore('session', () => {
  const account = useAccount()
  const hasLogin = ref(false)
  const userInfo = shallowRef(nobody())
  const latestUser = useLatestInSession()
  const temporaryLoginStatus = shallowRef<TemporaryLogin>()

  function setUser(user: CommunityUser): void {
    webStorage.set('userInfo', user)
    userInfo.value = user
  }

  function loginAction({ user, token, token_time, isAuto, noJump, successCallback }: LoginPayload): void {
    if (!isAuto) resetMemberState()
    handDraftsTo(user.uid)
    webStorage.set('token', token)
    webStorage.set('token_time', token_time)
    webStorage.remove('thirdLoginType')
    setUser(user)
    temporaryLoginStatus.value = undefined
    hasLogin.value = true
    if (successCallback) successCallback()
    else if (!noJump) jumpLoginRedirectUrl()
    // Without them the member would seem to have no rights and no phone number.
    const isSignedIn = () => webStorage.get('token') === token
    void keepTrying(account.getBindAccount, isSignedIn)
    void keepTrying(account.getInfoConfig, isSignedIn)
  }

  function logout(): void {
    SESSION_KEYS.forEach(webStorage.remove)
    userInfo.value = nobody()
    temporaryLoginStatus.value = undefined
    hasLogin.value = false
    resetMemberState()
  }

  /** Returns to the page that asked for the login. */
  function jumpLoginRedirectUrl(): void {
    const address = asText(webStorage.get('loginRedirectUrl'))
    webStorage.remove('loginRedirectUrl')
    const route = address.includes('#') ? address.slice(address.indexOf('#') + 1) : address
    byAddress.relaunch(route || HOME).catch(() => relaunch(HOME))
  }

  /** Whether a member is signed in. If not, shows the reason and opens the login page. */
  function checkLogin(): boolean {
    const tokenTime = readTokenTime(webStorage.get('token_time'))
    const isExpired = tokenTime !== '' && Math.floor(Date.now() / 1000) + EXPIRY_MARGIN_SECONDS > tokenTime
    if (webStorage.get('token') && webStorage.get('userInfo') && !isExpired) return true
    if (isExpired) logout()
    toast(t(isExpired ? 'session.expired' : 'session.missing'))
    setTimeout(() => navToLoginUrl(true), LOGIN_REDIRECT_DELAY_MS)
    return false
  }

  /** Ends a login on one of our pages. A new member completes the profile first. */
  function enter(login: LoginPayload): void {
    const completeProfile = () => void relaunch('/user/login-reg/perfect-userinfo', { query: { reg: 1 } })
    loginAction({ ...login, successCallback: login.is_new ? completeProfile : undefined })
  }

  /**
   * Keeps a third-party login until it is finished. Its token is stored early because binding a phone number needs it;
   * "thirdLoginType" makes the next launch discard that token.
   */
  function updateTemporaryLoginStatus(login: TemporaryLogin): void {
    temporaryLoginStatus.value = login
    webStorage.set('token', login.token)
    webStorage.set('token_time', login.token_time)
    if (!webStorage.get('thirdLoginType')) webStorage.set('thirdLoginType', 'other')
  }

  /** Continues a third-party login: with a phone number to bind, an invite code, or at once. */
  async function checkBindMobilePhone(is_new = false): Promise<void> {
    const login = temporaryLoginStatus.value
    if (!login) return
    if (is_new) temporaryLoginStatus.value = { ...login, reg_time: true }
    const { mobile, mobile_password, email } = useInit().config.login_set
    const getType = email.status && !mobile.status && !mobile_password.status ? 'email' : undefined
    try {
      if (await isMustBindPhone()) await open('/user/login-reg/wechat-bind', { query: { getType } })
      else await continueAfterBinding()
    } catch (reason) {
      toast(failureText(reason))
      dropPendingLogin()
    }
  }

  async function continueAfterBinding(): Promise<void> {
    const isNew = temporaryLoginStatus.value?.reg_time
    if (isNew && useInit().hasInvitations) await open('/user/login-reg/wechat-input-code')
    else finishPendingLogin()
  }

  function finishPendingLogin(): void {
    const login = temporaryLoginStatus.value
    if (login) enter({ ...login, is_new: login.reg_time })
  }

  /** A member who was only binding another account stays logged in. */
  function dropPendingLogin(): void {
    const login = temporaryLoginStatus.value
    if (!login) return
    if (!hasLogin.value || login.user.uid !== userInfo.value.uid) logout()
    temporaryLoginStatus.value = undefined
    webStorage.remove('thirdLoginType')
  }

  async function updateUserInfo(): Promise<void> {
    if (!hasLogin.value) return
    const isLatest = latestUser.start()
    try {
      const user = await getUserInfo()
      if (isLatest()) setUser(user)
    } catch (reason) {
      if (needsLogin(reason) && isLatest()) logout()
    }
  }

  return {
    hasLogin,
    userInfo,
    temporaryLoginStatus,
    updateTemporaryLoginStatus,
    loginAction,
    logout,
    jumpLoginRedirectUrl,
    checkLogin,
    enter,
    checkBindMobilePhone,
    continueAfterBinding,
    finishPendingLogin,
    dropPendingLogin,
    updateUserInfo,
  }
})
