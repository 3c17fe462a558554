import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { asText } from '@/kit/data'
import { isLoginCurrent, restartFor, showUser } from '@/kit/login'
import { byAddress } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { getUserInfo } from '@/community/api/members'
import { needsLogin, storedMember } from '@/community/core/http'
import { keepTrying } from '@/community/core/keepTrying'
import { type CommunityUser, type LoginSession, readCommunityUser } from '@/community/api/records/session'
import { HOME } from '@/community/core/navigation'
import { relaunch } from '@/community/core/routes'
import { useAccount } from './account'
import { resetMemberState, useLatestInSession } from './memberState'

export type LoginPayload = Pick<LoginSession, 'user' | 'token' | 'token_time'> &
  Partial<LoginSession> & {
    /** Where the login leads, in place of the page that asked for it. */
    nextPage?: string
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

const nobody = (): CommunityUser => readCommunityUser({})

/** Who is signed in. */
export const useSession = defineStore('session', () => {
  const account = useAccount()
  const hasLogin = ref(false)
  const userInfo = shallowRef(nobody())
  /** Who was signed in last, also after a logout. */
  let lastUid = ''
  const latestUser = useLatestInSession()
  /** A login through another service that isn't finished: see `ui/login/thirdPartyLogin`. */
  const temporaryLoginStatus = shallowRef<TemporaryLogin>()

  function setUser(user: CommunityUser): void {
    webStorage.set('userInfo', user)
    userInfo.value = user
  }

  function storeToken({ token, token_time }: Pick<LoginSession, 'token' | 'token_time'>): void {
    webStorage.set('token', token)
    webStorage.set('token_time', token_time)
  }

  /** Every login ends here, whatever led to it. */
  function loginAction(login: LoginPayload): void {
    const { user, nextPage, isAuto, noJump, successCallback } = login
    // Whoever stays on the page has merged two accounts, and is the same person.
    const isAnother = !noJump && lastUid !== '' && lastUid !== user.uid
    lastUid = user.uid
    if (!isAuto) resetMemberState()
    storeToken(login)
    webStorage.remove('thirdLoginType')
    if (isAnother) {
      webStorage.set('userInfo', user)
      return restartFor(user.uid, nextPage ?? takeReturnPage())
    }
    setUser(user)
    temporaryLoginStatus.value = undefined
    hasLogin.value = true
    showUser(user.uid)
    if (successCallback) successCallback()
    else if (!noJump) openPage(nextPage ?? takeReturnPage())
    // Without them the member would seem to have no rights and no phone number, and would invite nobody.
    const isSignedIn = () => storedMember() === user.uid
    void keepTrying(account.getBindAccount, isSignedIn)
    void keepTrying(account.getInfoConfig, isSignedIn)
    void keepTrying(account.getShareCode, isSignedIn)
  }

  function logout(): void {
    if (!isLoginCurrent()) return
    SESSION_KEYS.forEach(webStorage.remove)
    userInfo.value = nobody()
    showUser('')
    temporaryLoginStatus.value = undefined
    hasLogin.value = false
    resetMemberState()
  }

  /** The page that asked for the login. Counts once. */
  function takeReturnPage(): string {
    const address = asText(webStorage.get('loginRedirectUrl'))
    webStorage.remove('loginRedirectUrl')
    return address.slice(address.indexOf('#') + 1) || HOME
  }

  const openPage = (address: string) => void byAddress.relaunch(address).catch(() => relaunch(HOME))

  const jumpLoginRedirectUrl = () => openPage(takeReturnPage())

  async function updateUserInfo(): Promise<void> {
    if (!hasLogin.value) return
    const isLatest = latestUser.start()
    const token = webStorage.get('token')
    try {
      const user = await getUserInfo()
      if (isLatest()) setUser(user)
    } catch (reason) {
      const isRenewed = webStorage.get('token') !== token
      if (needsLogin(reason) && isLatest() && !isRenewed) logout()
    }
  }

  return {
    hasLogin,
    userInfo,
    temporaryLoginStatus,
    storeToken,
    loginAction,
    logout,
    jumpLoginRedirectUrl,
    updateUserInfo,
  }
})
