import { watch } from 'vue'
import { failureText } from '@/kit/failure'

/** What the app may want to show once the rider has arrived, strictly one after the other. */
export function useLaunchPopups(isReportShown: () => boolean) {
  let isAppVersionChecked = false

  async function showPopup(): Promise<void> {
    const { checkActivity, checkRidingReport, checkAppVersion } = await import('@/phone/app')
    await guarded('checkActivity', checkActivity)
    await guarded('checkRidingReport', checkRidingReport)
    // The report lies on the tab itself: what comes next waits until it is gone.
    if (isReportShown()) await new Promise((resolve) => watch(isReportShown, resolve, { once: true }))
    if (isAppVersionChecked) return
    isAppVersionChecked = true
    await guarded('checkAppVersion', checkAppVersion)
  }

  return { showPopup }
}

async function guarded(name: string, check: () => Promise<void>): Promise<void> {
  try {
    await check()
  } catch (reason) {
    console.warn(`${name} failed:`, failureText(reason))
  }
}
