import { ref } from 'vue'
import { delay } from '@/kit/delay'
import { useCountdown } from '@/kit/countdown'
import { asText } from '@/kit/data'
import { onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { useTerminalStore } from '@/phone/store/terminal'
import { checkBindCar, checkWebServiceExpired } from '@/phone/ui/vehicle/guards'
import { useBlue } from '../useBlue'

const WINDOW_SECONDS = 30
const POLL_INTERVAL_MS = 2000

/** Opens the reader's pairing window for a wallet card, and learns the UID of the card that was held to it. */
export function usePairing() {
  const key = useBlue()
  const terminal = useTerminalStore()
  const countdown = useCountdown(WINDOW_SECONDS)
  const cardUid = ref('')
  /** The card that the vehicle had reported before the first attempt. */
  let earlierUid: string | undefined
  let hasLeft = false

  function lastReportedUid(): string {
    const task = terminal.taskData.REMOTE_NFC_VIR_CARD_UID_SET
    return task?.isRun ? '' : asText(task?.val)
  }

  const newUid = () => (lastReportedUid() === earlierUid ? '' : lastReportedUid())

  const pair = useAction(async () => {
    if (!checkBindCar() || checkWebServiceExpired()) return
    await terminal.queryTaskData()
    if (hasLeft) return
    earlierUid ??= lastReportedUid()
    // The card of the last attempt may have been reported after its end.
    cardUid.value = newUid()
    if (cardUid.value) return

    countdown.start()
    try {
      const result = await key.openNFCVirtualCardPair(WINDOW_SECONDS)
      cardUid.value = result.cardUid ?? (await waitForReport())
    } catch (reason) {
      if (hasLeft) return
      // The vehicle may have opened its window all the same, or open it when it wakes, with nobody there.
      closeWindow()
      throw reason
    }
  })

  /** Without Bluetooth, the vehicle reports the card through the back-end. */
  async function waitForReport(): Promise<string> {
    while (countdown.isCounting.value) {
      await delay(POLL_INTERVAL_MS)
      if (hasLeft) return ''
      await terminal.queryTaskData().catch(() => {})
      if (newUid()) return newUid()
    }
    throw new Error(t('cards.noCard'))
  }

  function closeWindow(): void {
    key.closeNFCVirtualCardPair().catch(() => {})
  }

  onUnload(() => {
    hasLeft = true
    if (pair.isBusy) closeWindow()
  })

  return { pair, cardUid, secondsLeft: countdown.left }
}
