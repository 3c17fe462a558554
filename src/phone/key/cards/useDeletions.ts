import { computed, reactive } from 'vue'
import { type BleTaskResult, ERROR_CODE } from '@/kit/devices'
import { toast } from '@/kit/feedback'
import { onShow, usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { currentVehicleIds, useVehicleRecord, type VehicleIds } from '@/phone/store/useVehicleRecord'
import { formatNfcUid, isHandedOver } from '../useNfcReader'
import { type DeletableCard, getLastDeletions, KEY_TYPE } from './api'

export type DeleteFromReader = (cardUid: string, car: VehicleIds) => Promise<BleTaskResult>

/** Stored as true once a failed deletion needs no notice: it was repeated over Bluetooth, or the rider closed it. */
const settledKey = ({ terminalId }: VehicleIds, { cardUid }: DeletableCard): string =>
  `keyCards/settled/${terminalId}/${formatNfcUid(cardUid)}`

/**
 * What becomes of deleted cards in the vehicle's reader. Out of Bluetooth range the vehicle deletes them when it wakes, or
 * refuses to.
 */
export function useDeletions(deleteFromReader: DeleteFromReader, listed: () => DeletableCard[]) {
  const last = useVehicleRecord(
    async (car) => {
      const deletions = await getLastDeletions(car.terminalId)
      return deletions.filter((card) => !phoneStorage.get(settledKey(car, card)))
    },
    { quiet: true },
  )
  const isPending = computed(() => last.data?.some(({ isRun }) => isRun) ?? false)
  // A card that was paired again can be deleted in the list.
  const isListed = ({ cardUid }: DeletableCard) =>
    listed().some((card) => formatNfcUid(card.cardUid) === formatNfcUid(cardUid))
  const failed = computed(() => last.data?.filter((card) => card.hasFailed && !isListed(card)) ?? [])

  /** Resolves with whether the vehicle has deleted the card already. */
  async function tellVehicle(card: DeletableCard, car: VehicleIds): Promise<boolean> {
    // The back-end itself tells it of a wallet card.
    return card.keyType === KEY_TYPE.physical && !isHandedOver(await deleteFromReader(card.cardUid, car))
  }

  async function announce(card: DeletableCard, car: VehicleIds, isDone: boolean): Promise<void> {
    phoneStorage.set(settledKey(car, card), isDone)
    if (isDone) toast({ text: t('tip.delete_success'), icon: 'success' })
    else toast(ERROR_CODE.TSP_SEND_SUCCESS.message)
    await last.reload()
  }

  const repeat = useAction(async (card: DeletableCard) => {
    const car = currentVehicleIds()
    await announce(card, car, await tellVehicle(card, car))
  })

  function dismiss(card: DeletableCard): void {
    phoneStorage.set(settledKey(currentVehicleIds(), card), true)
    last.data = last.data?.filter(({ keyType }) => keyType !== card.keyType)
  }

  onShow(() => last.reload())
  // Also after a failure: the rider must learn of a card that still opens the vehicle.
  usePolling(POLLING_PERIOD_MS, () => (isPending.value || last.failure !== undefined) && last.reload())

  return reactive({ isPending, failed, tellVehicle, announce, repeat, dismiss })
}
