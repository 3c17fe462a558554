/*
 * Holds the state and the actions behind the settings page. The recommendation switch lives in web
 * storage, while the pop-up switch is sent to the server and mirrored in the site's config.
 * Clearing the cache and logging out both ask first, and some actions send a guest to the login
 * instead of running.
 */
import { ref } from 'vue'
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { quickTap, useAction } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getUserPopup, setUserPopup } from '@/community/api/members'
import { navToLoginUrl } from '@/community/core/login'
import { historyBack } from '@/community/core/navigation/back'
import { open, type SubRoute } from '@/community/core/routes'
import { SESSION_KEYS, useInit, useSession } from '@/community/store'
import { configWeixin } from '@/community/ui/browsers/weixin'
import { forgetPrivateTexts, UNSENT_KEYS } from '@/community/ui/inputs/unsentText'
import { useDelay } from '@/community/ui/page/delay'

const BACK_DELAY_MS = 200
/** How the site logs in. Without it, the phone's rider would be asked for a number and a code. */
const LOGIN_KEYS = ['thirdPartyAccessSwitch', 'thirdPartyLoginUrl']
/**
 * What clearCache spares: the session, the way to log in and the texts not yet sent. A storage key
 * that must outlive a cleared cache has to be added here.
 */
const KEPT_KEYS = [...SESSION_KEYS, ...LOGIN_KEYS, ...UNSENT_KEYS]

export function useSettings() {
  const session = useSession()
  const init = useInit()
  const delay = useDelay()
  // Anything but a stored false counts as on, so a member who has never touched the switch gets
  // recommendations.
  const isRecommending = ref(webStorage.get('userRecommendOpen') !== false)

  async function openAsMember(route: SubRoute): Promise<void> {
    if (session.hasLogin) await open(route)
    else navToLoginUrl()
  }

  function setRecommending(isOn: boolean): void {
    // A guest's tap changes neither the switch nor the storage.
    if (!session.hasLogin) return navToLoginUrl()
    isRecommending.value = isOn
    webStorage.set('userRecommendOpen', isOn)
  }

  async function togglePopups(): Promise<void> {
    const info = await quickTap({
      key: 'popups',
      isOn: init.config.user_popup,
      show: init.setUserPopup,
      // The API takes 1 or 0, whereas the config holds a boolean.
      send: (isOn) => setUserPopup(isOn ? 1 : 0),
      read: getUserPopup,
      fits: () => true,
    })
    if (info) toast(info)
  }

  const clearCache = useAction(async () => {
    if (!(await confirm({ content: t('settings.askClear') }))) return
    for (const key of webStorage.keys()) if (!KEPT_KEYS.includes(key)) webStorage.remove(key)
    // A missing userRecommendOpen reads as on, so the visible switch is set to match without
    // reloading the page.
    isRecommending.value = true
    toast(t('settings.cleared'))
  })

  /** WeChat itself handles what was scanned. */
  async function scan(): Promise<void> {
    const weixin = await configWeixin()
    // Where configWeixin yields nothing, the optional call makes the tap do nothing.
    weixin?.scanQRCode({ needResult: 0, scanType: ['qrCode', 'barCode'] })
  }

  const logOut = useAction(async () => {
    if (!(await confirm({ content: t('settings.askLogOut') }))) return
    // Unlike clearCache, which spares the unsent texts' keys, logging out has the private ones
    // forgotten.
    forgetPrivateTexts()
    session.logout()
    bus.emit('refreshIndexList')
    delay(BACK_DELAY_MS, historyBack)
  })

  return { isRecommending, openAsMember, setRecommending, togglePopups, clearCache, scan, logOut }
}
