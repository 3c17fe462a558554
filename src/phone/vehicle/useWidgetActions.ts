import { watch } from 'vue'
import { bluetoothState } from '@/kit/devices'
import { toast } from '@/kit/feedback'
import { onShow, usePageTimer } from '@/kit/pages'
import { t } from '@/kit/text'
import { clearPendingWidgetAction, peekPendingWidgetAction, type WidgetAction } from '@/phone/core/widget'
import type { LockState } from '@/phone/key'
import { useTerminalStore } from '@/phone/store/terminal'
import { useVehicleStore } from '@/phone/store/vehicle'
import { checkBindCar, checkWebServiceExpired } from '@/phone/ui/vehicle/guards'

const RETRY_DELAY_MS = 500
/** Right after a launch the key isn't connected yet, so its actions wait for this many retries if it may connect. */
const MAX_LINK_RETRIES = 12
/** The lock's button also waits for the vehicle to report whether it is locked, which follows the link. */
const MORE_RETRIES_ONCE_LINKED = 4

interface WidgetOperations {
  key: {
    blueConnectInfo: { usable: boolean }
    lockState: LockState
    onBeforeLockOrUnlock: (resolve: () => void, reject: () => void) => Promise<void>
    onLockStart: () => Promise<void>
    onUnlockStart: () => Promise<void>
    onFlashToot: () => Promise<void>
  }
  onProjection: () => Promise<void>
}

/** Carries out what a button of the home screen's widget asked for, once. */
export function useWidgetActions({ key, onProjection }: WidgetOperations) {
  const terminal = useTerminalStore()
  const vehicle = useVehicleStore()
  const timer = usePageTimer()
  let cancel = () => {}
  let tries = 0

  const handlers: Record<WidgetAction, () => void> = {
    toggleLock: handleWidgetToggleLock,
    findCar: handleWidgetFindCar,
    projection: handleWidgetProjection,
  }

  function isReady(action: WidgetAction): boolean {
    const { carBaseInfo, carModalConfig, carDetailInfo } = vehicle
    const { terParamSetted, taskDataSetted } = terminal
    const isComplete =
      carBaseInfo.carVin &&
      carModalConfig.modelId &&
      carDetailInfo.carUuid &&
      terParamSetted &&
      taskDataSetted
    if (!isComplete) return false
    const { btSwitchOn, connectedState, vehicleLockStatus } = bluetoothState
    const mayConnect = key.blueConnectInfo.usable && btSwitchOn
    const isConnected = connectedState && (action !== 'toggleLock' || vehicleLockStatus !== null)
    const maxRetries = MAX_LINK_RETRIES + (connectedState ? MORE_RETRIES_ONCE_LINKED : 0)
    return action === 'projection' || isConnected || !mayConnect || ++tries > maxRetries
  }

  function consumeWidgetAction(): void {
    cancel()
    const action = peekPendingWidgetAction()
    if (!action) return
    if (!isReady(action)) {
      if (tries === 1) toast(t('vehicle.connecting'))
      cancel = timer.after(RETRY_DELAY_MS, consumeWidgetAction)
      return
    }
    tries = 0
    handlers[action]()
    clearPendingWidgetAction()
  }

  function handleWidgetToggleLock(): void {
    const { bluetAutomaticSwitchLock, unlock4g } = vehicle.carModalConfig
    if (!bluetAutomaticSwitchLock && !unlock4g) return toast(t('vehicle.noLock'))
    const toggle = () => {
      // What was known before the link may be old, so a vehicle that reports nothing is never unlocked by a guess.
      const isOpen =
        bluetoothState.vehicleLockStatus === null || ['unlocked', 'unlock_success'].includes(key.lockState)
      void (isOpen ? key.onLockStart() : key.onUnlockStart())
    }
    void key.onBeforeLockOrUnlock(toggle, () => {})
  }

  function handleWidgetFindCar(): void {
    const { bluetFindCar, flashLightAndHonk } = vehicle.carModalConfig
    if (bluetFindCar || flashLightAndHonk) void key.onFlashToot()
    else toast(t('vehicle.noFind'))
  }

  function handleWidgetProjection(): void {
    if (!vehicle.carModalConfig.projectionNavigation) return toast(t('vehicle.noProjection'))
    if (checkBindCar() && !checkWebServiceExpired()) void onProjection()
  }

  onShow(consumeWidgetAction)
  // A link may arrive while the tab is open.
  watch(peekPendingWidgetAction, consumeWidgetAction)

  return { consumeWidgetAction, handleWidgetToggleLock, handleWidgetFindCar, handleWidgetProjection }
}
