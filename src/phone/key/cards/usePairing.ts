import { ref } from 'vue'
import { delay } from '@/kit/delay'
import { useCountdown } from '@/kit/countdown'
import { loadingHider } from '@/kit/feedback'
import { onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { getLastNfcTasks } from '@/phone/store/api'
import { currentVehicleIds } from '@/phone/store/useVehicleRecord'
import { checkBindCar, checkWebServiceExpired } from '@/phone/ui/vehicle/guards'
import { useBlue } from '../useBlue'
import { readNfcUid } from '../useNfcReader'
import { renameNfcKey } from './api'
import { listCard } from './unlistedCards'

const WINDOW_SECONDS = 30
/** By then the vehicle's light is white, and the rider needs the steps that the loading indicator covers. */
const OPENING_MS = 2000
const POLL_INTERVAL_MS = 2000

/** Opens the reader's pairing window for a wallet card, and learns the UID of the card that was held to it. */
export function usePairing() {
  const key = useBlue()
  const countdown = useCountdown(WINDOW_SECONDS)
  const cardUid = ref('')
  /** The vehicle of the last attempt, also when another one has become current meanwhile. */
  let car = currentVehicleIds()
  /** By terminal, the card that it had reported before the first attempt. */
  const earlierUids: Record<string, string> = {}
  let hasLeft = false

  async function newUid(): Promise<string> {
    const task = (await getLastNfcTasks(car.terminalId)).REMOTE_NFC_VIR_CARD_UID_SET
    const uid = task?.isRun || task?.hasFailed ? '' : readNfcUid(task?.val)
    // A card on its way in is a new one, even if it had been paired before and deleted.
    if (task?.isRun) earlierUids[car.terminalId] = ''
    earlierUids[car.terminalId] ??= uid
    return uid === earlierUids[car.terminalId] ? '' : uid
  }

  const pair = useAction(async () => {
    if (!checkBindCar() || checkWebServiceExpired()) return
    car = currentVehicleIds()
    // The card of the last attempt may have been reported after its end.
    const lateUid = await newUid()
    if (lateUid) return take(lateUid)
    if (hasLeft) return

    countdown.start()
    try {
      const pairing = key.openNFCVirtualCardPair(WINDOW_SECONDS, car)
      void delay(OPENING_MS).then(loadingHider())
      const result = await pairing
      take(result.cardUid ?? (await waitForReport()))
    } catch (reason) {
      if (hasLeft) return
      // The vehicle may have opened its window all the same, or open it when it wakes, with nobody there.
      closeWindow()
      throw reason
    }
  })

  /** Without Bluetooth, the vehicle reports the card through the back-end, maybe only after the rider has left. */
  async function waitForReport(): Promise<string> {
    const endsAt = Date.now() + WINDOW_SECONDS * 1000
    while (Date.now() < endsAt) {
      await delay(POLL_INTERVAL_MS)
      const uid = await newUid().catch(() => '')
      if (uid) return uid
    }
    throw new Error(t('cards.noCard'))
  }

  function take(uid: string): void {
    cardUid.value = uid
    // If this fails, it is tried again with the name, or when the list of keys is shown.
    listCard(car.terminalId, uid).catch(() => {})
  }

  async function saveName(keyName: string): Promise<void> {
    const { id } = await listCard(car.terminalId, cardUid.value)
    await renameNfcKey(car.terminalId, id, keyName)
  }

  function closeWindow(): void {
    key.closeNFCVirtualCardPair(car).catch(() => {})
  }

  onUnload(() => {
    hasLeft = true
    if (pair.isBusy) closeWindow()
  })

  return { pair, cardUid, secondsLeft: countdown.left, saveName }
}
