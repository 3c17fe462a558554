import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { getApp } from '@/phone/core/app'
import { compareVersion } from '@/kit/compareVersion'
import { open } from '@/phone/core/routes'
import type { AppVersion } from '@/phone/popups'
import { getLatestVersion } from './api'
import { type Popup, takeTurn } from './popupTurns'

const isNewer = ({ versionNo }: AppVersion): boolean =>
  versionNo !== '' && compareVersion(versionNo, getApp().globalData.appVersion) === 1

export async function hasNewAppVersion(): Promise<boolean> {
  return isNewer(await getLatestVersion())
}

/** Stays silent for this run once the rider wants to be reminded later. */
export async function checkAppVersion(): Promise<void> {
  const { globalData } = getApp()
  if (globalData.updateLater) return
  // The rider is about to use the vehicle and need not wait.
  const version = await getLatestVersion({ showMask: false })
  if (isNewer(version))
    await takeTurn(() => (globalData.updateLater ? undefined : openAppUpgradePopup(version)))
}

/** The rider asked: there is always an answer, which is also whether there is a newer version. */
export async function clickCheckAppVersion(): Promise<boolean> {
  const version = await getLatestVersion()
  if (isNewer(version)) void openAppUpgradePopup(version)
  else toast({ text: t('app.isLatestVersionTips'), duration: 2000 })
  return isNewer(version)
}

async function openAppUpgradePopup(versionInfo: AppVersion): Promise<Popup> {
  const popup = await open('/pages/popup/upgradePopup', {
    messages: { upgradePopup_setVersionInfo: { versionInfo } },
  })
  // The timeout lets the navigation that closed it finish first.
  popup.once('stillRequired', () => setTimeout(() => void takeTurn(() => openAppUpgradePopup(versionInfo))))
  return popup
}
