import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { openSettings, supports } from '@/kit/devices'
import { instrument } from '@/kit/devices/instrument'
import { wifi } from '@/kit/devices/wifi'
import { failureText } from '@/kit/failure'
import { usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { currentVehicleIds } from '@/phone/store/useVehicleRecord'
import { downloadFirmware } from './api'
import { type FinishedUpload, finishedUpload } from './finishedUpload'
import { isInstrumentWifi, mayBeInstrumentWifi, STEP, type Step } from './model'

const DETECT_INTERVAL_MS = 1000
const DETECTING_STEPS: Step[] = [STEP.joining, STEP.connected, STEP.restarting]

/**
 * Takes a firmware package from the internet to the instrument. A failure leads back to the step that can mend it, and
 * a finished upload goes on where it was when the app ended.
 */
export function useInstrumentUpgrade(
  packageUrl: URL | undefined,
  { msgId = '', onUpgraded }: { msgId?: string; onUpgraded: (upload: FinishedUpload) => void },
) {
  let upload = finishedUpload.find(packageUrl?.href)
  const step = ref<Step>(upload ? STEP.restarting : STEP.ready)
  /** Of the download or of the upgrade, whichever runs. */
  const progress = ref(0)
  const currentVersionStr = ref('')
  const isWifiConnected = ref(false)
  const pageMessage = ref(
    !supports.instrument ? t('device.unavailable') : packageUrl ? '' : t('instrument.untrusted'),
  )
  const ending = new AbortController()
  const firmware = shallowRef<Blob>()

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
      firmware.value = await downloadFirmware(packageUrl, showProgress, ending.signal)
      goTo(STEP.joining)
    },
    { onFailure: (reason) => goTo(STEP.ready, failureText(reason, t('btn.download_failed'))) },
  )

  const startUpgrade = useAction(
    async () => {
      if (!packageUrl || !firmware.value) return
      const { carVin } = currentVehicleIds()
      goTo(STEP.upgrading)
      const version = await instrument.install(firmware.value, showProgress, ending.signal)
      upload = { downloadUrl: packageUrl.href, version, msgId, carVin }
      finishedUpload.keep(upload)
      isWifiConnected.value = false
      goTo(STEP.restarting)
    },
    {
      onFailure: (reason) =>
        goTo(mayBeInstrumentWifi(wifi.currentName()) ? STEP.connected : STEP.joining, failureText(reason)),
    },
  )

  async function detect(): Promise<void> {
    const stepBefore = step.value
    const network = wifi.currentName()
    const version = mayBeInstrumentWifi(network) ? await instrument.readVersion().catch(() => '') : ''
    if (step.value !== stepBefore) return
    isWifiConnected.value = version !== '' || isInstrumentWifi(network)
    currentVersionStr.value = version || currentVersionStr.value

    if (step.value === STEP.connected && !version) goTo(STEP.joining, t('device.instrument.lost'))
    else if (step.value === STEP.joining && version) goTo(STEP.connected)
    else if (step.value === STEP.restarting && version) finish(version)
  }

  function finish(version: string): void {
    if (upload?.version === version) {
      goTo(STEP.done)
      onUpgraded(upload)
    } else goTo(firmware.value ? STEP.connected : STEP.ready, t('instrument.rolledBack'))
    finishedUpload.forget()
  }

  function startOver(): void {
    finishedUpload.forget()
    goTo(STEP.ready)
  }

  usePolling(DETECT_INTERVAL_MS, detect, { when: () => DETECTING_STEPS.includes(step.value) })
  onScopeDispose(() => ending.abort())

  const goToWiFiSettings = useAction(() => openSettings('wifi'))
  return reactive({
    step,
    /** The app has ended since the upload, which may be long ago. */
    isResumed: computed(() => step.value === STEP.restarting && !firmware.value),
    progress,
    currentVersionStr,
    isWifiConnected,
    pageMessage,
    downloadPackage,
    startUpgrade,
    startOver,
    goToWiFiSettings,
  })
}
