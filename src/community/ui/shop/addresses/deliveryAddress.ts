import { computed } from 'vue'
import type { Failure } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { record, text } from '@/kit/fields'
import { useUntilVisible } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import type { AddressBook, ShippingAddress } from '@/community/api/addresses'
import { onLaunched } from '@/community/core/launched'
import { textOf } from './address'

/**
 * What a buyer says of a delivery. It belongs to this one order: clear it once that is placed, and on going back where
 * the same goods can be ordered again.
 */
export const deliveryFields = { addressId: text, mark: text }
export const readDelivery = record(deliveryFields)

/**
 * Where an order goes: the picked address, else the default, else the only one, else null. Reload it on show, since the
 * address list may have changed or deleted it.
 */
export function useDeliveryAddress(
  book: Pick<AddressBook, 'list' | 'getDefault'>,
  order: { addressId: string },
) {
  const untilVisible = useUntilVisible()
  const address = useRecord(async () => {
    await onLaunched
    const picked = order.addressId && (await book.list()).find(({ id }) => id === order.addressId)
    const chosen = picked || (await book.getDefault())
    if (chosen) return chosen
    const [only, ...others] = await book.list()
    return (!others.length && only) || null
  })

  function setAddress(picked: ShippingAddress): void {
    order.addressId = picked.id
    address.data = picked
  }

  /** Shown in its place while it isn't known whether there is one. */
  const addressHint = computed(() =>
    address.data === undefined ? (address.failure ?? t('kit.loading')) : undefined,
  )

  /** Tells who orders without one why there is none. One that failed to load is asked for again, and shows first. */
  async function askForAddress(text: string): Promise<void> {
    if (address.failure !== undefined) await address.reload()
    if (!address.data) toast(addressHint.value ?? text)
  }

  /**
   * Call it right before ordering. One that was changed elsewhere since it was shown shows anew, and rejects. Whoever goes
   * back meanwhile doesn't order.
   */
  async function requireShownAddress(): Promise<void> {
    const shown = address.data
    const current = (await book.list()).find(({ id }) => id === shown?.id)
    if (shown && current && textOf(current) === textOf(shown)) return untilVisible()
    await address.reload()
    throw { code: 0, message: t('address.changed') } satisfies Failure
  }

  return { address, addressHint, setAddress, askForAddress, requireShownAddress }
}
