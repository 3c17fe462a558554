import { computed, reactive } from 'vue'
import { type BleTaskResult, ERROR_CODE } from '@/kit/devices'
import { toast } from '@/kit/feedback'
import { onShow, usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { currentVehicleIds, useVehicleRecord, type VehicleIds } from '@/phone/store/useVehicleRecord'
import { isHandedOver } from '../useNfcReader'
import { type DeletableCard, getLastDeletions, isSameCard, KEY_TYPE } from './api'
import { deletedCards, keepDeleted, updateDeleted } from './deletedCards'

export type DeleteFromReader = (cardUid: string, car: VehicleIds) => Promise<BleTaskResult>

/**
 * What becomes of deleted cards in the vehicle's reader. Out of Bluetooth range the vehicle deletes them when it wakes, or
 * refuses to.
 */
export function useDeletions(deleteFromReader: DeleteFromReader, listed: () => DeletableCard[]) {
  const deleted = useVehicleRecord(
    async ({ terminalId }) => updateDeleted(terminalId, await getLastDeletions(terminalId)),
    { quiet: true },
  )
  // A card that is in the list again can be deleted there.
  const unlisted = computed(() =>
    deleted.data?.filter((card) => !listed().some((key) => isSameCard(key, card))),
  )
  const isPending = computed(() => unlisted.value?.some(({ state }) => state === 'waiting') ?? false)
  const unconfirmed = computed(() => unlisted.value?.filter(({ state }) => state === 'unconfirmed') ?? [])

  /** Resolves with whether the vehicle has deleted the card already. */
  async function tellVehicle(card: DeletableCard, car: VehicleIds): Promise<boolean> {
    // The back-end itself tells it of a wallet card.
    const isDone =
      card.keyType === KEY_TYPE.physical && !isHandedOver(await deleteFromReader(card.cardUid, car))
    keepDeleted(car.terminalId, card, isDone ? 'settled' : 'waiting')
    return isDone
  }

  async function announce(isDone: boolean): Promise<void> {
    if (isDone) toast({ text: t('tip.delete_success'), icon: 'success' })
    else toast(ERROR_CODE.TSP_SEND_SUCCESS.message)
    await deleted.reload()
  }

  const repeat = useAction(async (card: DeletableCard) =>
    announce(await tellVehicle(card, currentVehicleIds())),
  )

  function dismiss(card: DeletableCard): void {
    const { terminalId } = currentVehicleIds()
    keepDeleted(terminalId, card, 'settled')
    deleted.data = deletedCards(terminalId)
  }

  onShow(() => deleted.reload())
  // Also after a failure: the rider must learn of a card that still opens the vehicle.
  usePolling(POLLING_PERIOD_MS, () => (isPending.value || deleted.failure !== undefined) && deleted.reload())

  return reactive({ isPending, unconfirmed, tellVehicle, announce, repeat, dismiss })
}
