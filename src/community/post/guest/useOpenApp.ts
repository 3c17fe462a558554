import { asText } from '@/kit/data'
import { copyText } from '@/kit/devices'
import { loadScript } from '@/kit/outsideScript'
import { onHide, usePageTimer } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { appInstallScript } from '@/community/core/appConfig'
import { publicAddress } from '@/community/core/publicAddress'
import { open } from '@/community/core/routes'
import { handToSystem } from '@/community/ui/browsers/appScheme'
import { configWeixin, isWeixin } from '@/community/ui/browsers/weixin'
import { basicConfig } from '../settings'

/** The part of the installation service's SDK that we use. */
interface Installer {
  wakeupOrInstall(): void
}

declare global {
  interface Window {
    XInstall?: new (
      options: { appKey: string; onready: () => void },
      parameters: { id: string; inviteCode: string },
    ) => Installer
  }
}

const GUIDE_PAGE = '/packageA/h5-guide-app/h5-guide-app'
const WAKE_WAIT_MS = 2000
/** A timer that fires later than this was suspended, because the app came to the front. */
const SUSPENDED_MS = 3000

/** Opens a post in the phone app from a browser, or leads to the app's installation. */
export function useOpenApp(postId: string) {
  const { after } = usePageTimer()
  const inviteCode = asText(webStorage.get('invite_code'))
  let installer: Installer | undefined
  let stopWaiting = (): void => {}

  async function loadInstaller(): Promise<void> {
    await loadScript(appInstallScript)
    if (!window.XInstall) return
    const onready = () => (installer = created)
    const created: Installer = new window.XInstall(
      { appKey: basicConfig().open_appkey, onready },
      { id: postId, inviteCode },
    )
  }

  /** Tries the app's URL scheme, and opens the download guide if nothing takes over. */
  function openByScheme(): void {
    copyText(publicAddress()).catch(() => {})
    if (isWeixin()) return void open(GUIDE_PAGE, { query: { platform: 'weixin' } })
    if (!/Android|Linux|iPhone/.test(navigator.userAgent)) return
    const startedAt = Date.now()
    handToSystem(`${basicConfig().app_url_schemes}://`)
    stopWaiting()
    stopWaiting = after(WAKE_WAIT_MS, () => {
      if (Date.now() - startedAt < SUSPENDED_MS) void open(GUIDE_PAGE)
    })
  }

  // Without the service, the URL scheme remains.
  loadInstaller().catch(() => {})
  void configWeixin()
  onHide(() => stopWaiting())

  return {
    /** What WeChat hands to the app. */
    extinfo: JSON.stringify({ pid: postId, inviteCode }),
    openApp: (): void => (installer ? installer.wakeupOrInstall() : openByScheme()),
  }
}
