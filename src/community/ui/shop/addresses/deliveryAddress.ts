import { computed } from 'vue'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import type { AddressBook, ShippingAddress } from '@/community/api/addresses'
import { onLaunched } from '@/community/core/launched'

/**
 * Where an order goes: the picked address, else the default, else null. Reload it on show, since the address list may
 * have changed or deleted it.
 */
export function useDeliveryAddress(book: AddressBook) {
  let pickedId = ''

  const address = useRecord(async () => {
    await onLaunched
    const picked = pickedId && (await book.list()).find(({ id }) => id === pickedId)
    return picked || ((await book.getDefault()) ?? null)
  })

  function setAddress(picked: ShippingAddress): void {
    pickedId = picked.id
    address.data = picked
  }

  /** Shown in its place while it isn't known whether there is one. */
  const addressHint = computed(() =>
    address.data === undefined ? (address.failure ?? t('kit.loading')) : undefined,
  )

  return { address, addressHint, setAddress }
}
