import { storeToRefs } from 'pinia'
import { computed, reactive, watch } from 'vue'
import { bluetoothKeyEngine, bluetoothState, type KeyCommand, permissions, supports } from '@/kit/devices'
import { confirm, toast } from '@/kit/feedback'
import { onShow, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { hidePageLoading, showPageLoading } from '@/phone/core/pagePopup'
import { clearPendingWidgetAction, peekPendingWidgetAction } from '@/phone/core/widget'
import { useLiveDataStore } from '@/phone/store/liveData'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useTerminalStore } from '@/phone/store/terminal'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { useVehicleStore } from '@/phone/store/vehicle'
import { checkBindCar, checkWebServiceExpired } from '@/phone/ui/vehicle/guards'
import { useNfcReader } from './useNfcReader'
import { useVehicleLink } from './useVehicleLink'

/** While a command runs and for a second after it succeeded; "" when the vehicle's own report counts. */
type SlideState = '' | 'unlocking' | 'unlock_success' | 'locking' | 'lock_success'
export type LockState = 'locked' | 'unlocked' | Exclude<SlideState, ''>

const RESULT_DISPLAY_MS = 1000

const SLIDES = {
  unlockCar: { running: 'unlocking', done: 'unlock_success', failed: 'key.unlockFailed' },
  lockCar: { running: 'locking', done: 'lock_success', failed: 'key.lockFailed' },
} as const

/** Only once at a time: the home screen's widget can ask for the key again while the explanation is still open. */
const explainMissingLink = useAction(async () => {
  if (!supports.key) return toast(t('device.key.missing'))
  const theme = { confirmColor: 'var(--accent)' }
  const answers = {
    hasBluetooth: await permissions.isGranted('bluetooth'),
    hasLocation: await permissions.isGranted('location'),
    isBluetoothBlocked: permissions.isDeniedForGood('bluetooth'),
    isLocationBlocked: permissions.isDeniedForGood('location'),
  }
  console.info('What the key may do:', answers)

  if (answers.isBluetoothBlocked || answers.isLocationBlocked) {
    const isWanted = await confirm({
      title: t('app.appTip89'),
      content: t('app.appTip971'),
      confirmText: t('Main.set'),
      cancelText: t('btn.close'),
      ...theme,
    })
    if (isWanted) permissions.gotoAppPermissionSetting()
    return
  }

  if (systemInfo().os !== 'ios' && !(answers.hasBluetooth && answers.hasLocation)) {
    // Forgetting the refusal makes the system prompt again.
    permissions.removeUserAuthorized(answers.hasBluetooth ? 'location' : 'bluetooth')
    bluetoothState.connectTBox()
  } else {
    await confirm({ content: t('app.appTip126'), confirmText: t('btn.ok'), single: true, ...theme })
  }
})

/** The phone as the vehicle's Bluetooth key. `disableBtAutoQuery` skips the status query when the page is shown. */
export function useBlue({ disableBtAutoQuery = false } = {}) {
  const liveData = useLiveDataStore()
  const terminal = useTerminalStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo } = storeToRefs(vehicle)
  const { carRealTimeData } = storeToRefs(liveData)
  const car = useCarInfo()
  const page = usePage()
  const isUsable = computed(() => !!carBaseInfo.value.carVin && !car.isWebServiceExpired)

  const slideUnlock = reactive({ width: 135, height: 60, state: '' as SlideState })

  const lockState = computed<LockState>(() => {
    if (slideUnlock.state) return slideUnlock.state
    if (!isUsable.value) return 'locked'
    const reported = bluetoothState.connectedState ? bluetoothState.vehicleLockStatus : null
    return (reported ?? carRealTimeData.value.openStatusVal !== 1) ? 'locked' : 'unlocked'
  })

  async function checkBlue(): Promise<boolean> {
    return !checkWebServiceExpired() && checkBluePermission()
  }

  /** True when the key is connected; otherwise tells the rider what is missing. */
  async function checkBluePermission(): Promise<boolean> {
    if (bluetoothState.connectedState) return true
    await explainMissingLink()
    return false
  }

  async function onBeforeLockOrUnlock(resolve: () => void, reject: () => void): Promise<void> {
    if (checkBindCar() && (await checkBlue())) resolve()
    else reject()
  }

  async function onFlashToot(): Promise<void> {
    if (!checkBindCar() || !(await checkBlue())) return
    showPageLoading({ loadingText: t('key.finding') })
    const isHeard = await send('findCar')
    setTimeout(() => {
      hidePageLoading()
      if (!isHeard) toast(t('key.findFailed'))
    }, RESULT_DISPLAY_MS)
  }

  async function slide(command: 'unlockCar' | 'lockCar'): Promise<void> {
    // The widget's button toggles the lock, so the second of a double tap would unlock what the first has locked.
    if (slideUnlock.state && slideUnlock.state !== 'unlock_success') return
    // A tap on the widget's lock that still waits for the vehicle's data would undo what the rider does meanwhile.
    if (peekPendingWidgetAction() === 'toggleLock') clearPendingWidgetAction()
    const { running, done, failed } = SLIDES[command]
    slideUnlock.state = running
    if (await send(command)) {
      slideUnlock.state = done
      setTimeout(() => {
        if (slideUnlock.state === done) slideUnlock.state = ''
      }, RESULT_DISPLAY_MS)
    } else {
      slideUnlock.state = ''
      toast(t(failed))
    }
  }

  function refresh(): void {
    // Failures are ignored: the polling asks again.
    terminal.queryTaskData().catch(() => {})
    terminal.getTerParamVal({ maxAgeMs: POLLING_PERIOD_MS }).catch(() => {})
  }
  // A page that is out of sight asks when it is shown.
  watch(
    () => carBaseInfo.value.terminalId,
    () => page.isVisible && refresh(),
  )
  onShow(() => {
    if (!disableBtAutoQuery) bluetoothKeyEngine.sendQuery({ type: 'sendQueryControlStatus' })
    void liveData.afterFirstPaint().then(refresh)
  })

  return reactive({
    bluetooth: bluetoothState,
    slideUnlock,
    lockState,
    checkBlue,
    checkBluePermission,
    onBeforeLockOrUnlock,
    onFlashToot,
    onUnlockStart: () => slide('unlockCar'),
    onLockStart: () => slide('lockCar'),
    ...useVehicleLink(),
    ...useNfcReader(isUsable),
  })
}

async function send(type: KeyCommand): Promise<boolean> {
  try {
    await bluetoothKeyEngine.sendCommand({ type })
    return true
  } catch {
    return false
  }
}
