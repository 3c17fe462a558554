import { watch } from 'vue'
import { failureText } from '@/kit/failure'
import { useUntilVisible } from '@/kit/pages'
import { useAction } from '@/kit/state'

/** The popups that follow a launch (activity, ride report, app update), one at a time. */
export function useLaunchPopups({ isReportShown }: { isReportShown: () => boolean }) {
  const untilVisible = useUntilVisible()
  let isAppVersionChecked = false

  // A popup that closes shows the tab again while the other checks are still under way.
  const showPopup = useAction(() => logFailure('showPopup', check))

  async function check(): Promise<void> {
    const { checkActivity, checkRidingReport, checkAppVersion } = await import('@/phone/app')
    await logFailure('checkActivity', () => checkActivity(untilVisible))
    await logFailure('checkRidingReport', checkRidingReport)
    // The report's popup is part of the tab, so its check returns before it is closed.
    if (isReportShown()) await new Promise((resolve) => watch(isReportShown, resolve, { once: true }))
    if (isAppVersionChecked) return
    isAppVersionChecked = true
    await logFailure('checkAppVersion', async () => {
      isAppVersionChecked = await checkAppVersion(untilVisible)
    })
  }

  return { showPopup }
}

async function logFailure(name: string, check: () => Promise<void>): Promise<void> {
  try {
    await check()
  } catch (reason) {
    console.warn(`${name} failed:`, failureText(reason))
  }
}
