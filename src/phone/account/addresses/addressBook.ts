import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { type Address, readAddresses, withAddress } from './model'

/** The back-end keeps no addresses, so each rider's book lies on the phone. */
const storageKey = () => `addressBook/${UserUtil.get()?.userId ?? ''}`

export const getAddresses = (): Address[] => readAddresses(phoneStorage.get(storageKey()))

/** Throws when storage is full; the book then stays as it was. */
function store(book: Address[]): void {
  const before = phoneStorage.get(storageKey())
  if (phoneStorage.set(storageKey(), book)) return
  // Otherwise the new book would be shown until the app restarts.
  phoneStorage.set(storageKey(), before)
  throw new Error(t('addresses.storageFull'))
}

export const saveAddress = (address: Address): void => store(withAddress(getAddresses(), address))

export const deleteAddress = ({ id }: Address): void =>
  store(getAddresses().filter((entry) => entry.id !== id))
