import { onScopeDispose, reactive, ref } from 'vue'
import { openSettings, supports } from '@/kit/devices'
import { instrument } from '@/kit/devices/instrument'
import { wifi } from '@/kit/devices/wifi'
import { failureText } from '@/kit/failure'
import { usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { downloadFirmware } from './api'
import { isInstrumentWifi, STEP, type Step } from './model'

const DETECT_INTERVAL_MS = 1000
const DETECTING_STEPS: Step[] = [STEP.joining, STEP.connected, STEP.restarting]

/** Takes a firmware package from the internet to the instrument. A failure leads back to the step that can mend it. */
export function useInstrumentUpgrade(packageUrl: URL | undefined, onUpgraded: (version: string) => void) {
  const step = ref<Step>(STEP.ready)
  /** Of the download or of the upgrade, whichever runs. */
  const progress = ref(0)
  const currentVersionStr = ref('')
  const isWifiConnected = ref(false)
  const pageMessage = ref(
    !supports.instrument ? t('device.unavailable') : packageUrl ? '' : t('instrument.untrusted'),
  )
  const ending = new AbortController()
  let firmware = new Blob()
  let expectedVersion = ''

  function goTo(next: Step, message = ''): void {
    step.value = next
    pageMessage.value = message
    progress.value = 0
  }

  const showProgress = (percent: number) => (progress.value = percent)

  const downloadPackage = useAction(
    async () => {
      if (!packageUrl) throw new Error(t('instrument.untrusted'))
      if (isInstrumentWifi(wifi.currentName())) throw new Error(t('instrument.leaveFirst'))
      goTo(STEP.downloading)
      firmware = await downloadFirmware(packageUrl, showProgress, ending.signal)
      goTo(STEP.joining)
    },
    { onFailure: (reason) => goTo(STEP.ready, failureText(reason, t('btn.download_failed'))) },
  )

  const startUpgrade = useAction(
    async () => {
      goTo(STEP.upgrading)
      expectedVersion = await instrument.install(firmware, showProgress, ending.signal)
      isWifiConnected.value = false
      goTo(STEP.restarting)
    },
    {
      onFailure: (reason) =>
        goTo(isInstrumentWifi(wifi.currentName()) ? STEP.connected : STEP.joining, failureText(reason)),
    },
  )

  async function detect(): Promise<void> {
    const stepBefore = step.value
    isWifiConnected.value = isInstrumentWifi(wifi.currentName())
    const version = isWifiConnected.value ? await instrument.readVersion().catch(() => '') : ''
    if (step.value !== stepBefore) return
    currentVersionStr.value = version || currentVersionStr.value

    if (step.value === STEP.connected && !version) goTo(STEP.joining, t('device.instrument.lost'))
    else if (step.value === STEP.joining && version) goTo(STEP.connected)
    else if (step.value === STEP.restarting && version) finish(version)
  }

  function finish(version: string): void {
    if (version !== expectedVersion) return goTo(STEP.connected, t('instrument.rolledBack'))
    goTo(STEP.done)
    onUpgraded(version)
  }

  usePolling(DETECT_INTERVAL_MS, detect, { when: () => DETECTING_STEPS.includes(step.value) })
  onScopeDispose(() => ending.abort())

  const goToWiFiSettings = useAction(() => openSettings('wifi'))
  return reactive({
    step,
    progress,
    currentVersionStr,
    isWifiConnected,
    pageMessage,
    downloadPackage,
    startUpgrade,
    goToWiFiSettings,
  })
}
