import { makePhoneCall, openApp, openSettings, share, supports } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { alert, choose, toast } from '@/kit/feedback'
import { openWindow, systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { settings } from './settings'

/** Asks for confirmation before calling, except on iOS, which asks by itself. */
export async function makePhomeCall(number: string): Promise<void> {
  if (!number) return toast(t('app.noPhoneNumber'))
  if (systemInfo().os !== 'ios') {
    const chosen = await choose({
      title: t('app.appTip72'),
      entries: [{ text: number, color: 'var(--accent-text)' }],
      cancelText: t('btn.cancel'),
    })
    if (chosen === undefined) return
  }
  await makePhoneCall(number).catch((reason: unknown) => toast(failureText(reason)))
}

/**
 * Opens our mini program in WeChat.
 * @public
 */
export async function jumpbdApplet(options: { path?: string; type?: number } = {}): Promise<void> {
  const services = await share.services().catch(() => [])
  const weixinShare = services.find(({ id }) => id === 'weixin')
  if (!weixinShare?.installed) return alert(t(supports.apps ? 'app.appTip80' : 'device.unavailable'))
  await share.miniProgram({ ...options, id: settings.miniProgramId }).catch((reason: unknown) => {
    toast(failureText(reason))
  })
}

/** Opens the system's notification settings for this app. */
export async function openTongZhi(): Promise<void> {
  await openSettings('notifications')
}

/** Opens this app's page in the app store, or the store's website when no store is installed. */
export async function openStorePage(): Promise<void> {
  const { appPackageName, iosAppleId, appleStorePage, androidStorePage } = settings
  const isApple = systemInfo().os === 'ios'
  const applePage = `${appleStorePage}/cn/app/${appPackageName}/id${iosAppleId}`
  const link = isApple ? applePage.replace(/^https?/, 'itms-apps') : `market://details?id=${appPackageName}`
  await openApp({ link }).catch(() => {
    openWindow(isApple ? applePage : `${androidStorePage}?pkgname=${appPackageName}`)
  })
}

/** @public */
export function getPhoneInfo(): { statusBarHeight: number } {
  return { statusBarHeight: systemInfo().statusBarHeight }
}
