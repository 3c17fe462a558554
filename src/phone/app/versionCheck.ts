import { toast } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { globalData } from '@/phone/core/globalData'
import { compareVersion } from '@/kit/compareVersion'
import { open } from '@/phone/core/routes'
import type { AppVersion } from '@/phone/popups'
import { getLatestVersion } from './api'
import { loadPopup, type Popup, takeTurn } from './popupTurns'

const UPGRADE_POPUP = '/pages/popup/upgradePopup'

const isNewer = ({ versionNo }: AppVersion): boolean =>
  versionNo !== '' && compareVersion(versionNo, systemInfo().appVersion) === 1

export async function hasNewAppVersion(): Promise<boolean> {
  return isNewer(await getLatestVersion())
}

/**
 * The automatic check. Does nothing for the rest of the run once the rider has chosen "remind me later". Resolves with false
 * if there is a new version that couldn't be offered.
 */
export async function checkAppVersion(untilVisible: () => Promise<void>): Promise<boolean> {
  if (globalData.updateLater) return true
  const version = await getLatestVersion()
  if (!isNewer(version)) return true
  if (!(await loadPopup(UPGRADE_POPUP))) return false
  await untilVisible()
  await takeTurn(() => (globalData.updateLater ? undefined : openAppUpgradePopup(version)))
  return true
}

/** The manual check: shows the popup or a toast, and returns whether there is a newer version. */
export async function clickCheckAppVersion(): Promise<boolean> {
  const version = await whileHere(getLatestVersion({ showLoading: true }))
  if (isNewer(version)) void openAppUpgradePopup(version)
  else toast({ text: t('app.isLatestVersionTips'), duration: 2000 })
  return isNewer(version)
}

async function openAppUpgradePopup(versionInfo: AppVersion): Promise<Popup> {
  const popup = await open(UPGRADE_POPUP, {
    messages: { upgradePopup_setVersionInfo: { versionInfo } },
  })
  // The timeout lets the navigation that closed it finish first.
  popup.once('stillRequired', () => setTimeout(() => void takeTurn(() => openAppUpgradePopup(versionInfo))))
  return popup
}
