import { ref } from 'vue'
import { delay } from '@/kit/delay'
import { useCountdown } from '@/kit/countdown'
import { asText } from '@/kit/data'
import { onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { useTerminalStore } from '@/phone/store/terminal'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { useBlue } from '../useBlue'

const WINDOW_SECONDS = 30
const POLL_INTERVAL_MS = 2000

/** Opens the reader's pairing window for a wallet card, and learns the UID of the card that was held to it. */
export function usePairing() {
  const car = useCarInfo()
  const key = useBlue()
  const terminal = useTerminalStore()
  const countdown = useCountdown(WINDOW_SECONDS)
  const cardUid = ref('')
  let hasLeft = false

  function lastReportedUid(): string {
    const task = terminal.taskData.REMOTE_NFC_VIR_CARD_UID_SET
    return task?.isRun ? '' : asText(task?.val)
  }

  const pair = useAction(async () => {
    if (!car.checkBindCar() || car.checkWebServiceExpired()) return
    await terminal.queryTaskData()
    if (hasLeft) return
    const earlierUid = lastReportedUid()
    countdown.start()
    const result = await key.openNFCVirtualCardPair(WINDOW_SECONDS)
    cardUid.value = result.cardUid ?? (await waitForReport(earlierUid))
  })

  /** Without Bluetooth, the vehicle reports the card through the back-end. */
  async function waitForReport(earlierUid: string): Promise<string> {
    while (countdown.isCounting.value) {
      await delay(POLL_INTERVAL_MS)
      if (hasLeft) return ''
      await terminal.queryTaskData().catch(() => {})
      const uid = lastReportedUid()
      if (uid && uid !== earlierUid) return uid
    }
    // A vehicle that sleeps would otherwise open its window when it wakes, with nobody there.
    closeWindow()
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
