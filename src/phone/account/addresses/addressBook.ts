import { phoneStorage } from '@/kit/storage'
import { UserUtil } from '@/phone/core/http'
import { type Address, readAddresses, withAddress } from './model'

/** The back-end keeps no addresses, so each rider's book lies on the phone. */
const storageKey = () => `addressBook/${UserUtil.get()?.userId ?? ''}`

export const getAddresses = (): Address[] => readAddresses(phoneStorage.get(storageKey()))

export function saveAddress(address: Address): void {
  phoneStorage.set(storageKey(), withAddress(getAddresses(), address))
}

export function deleteAddress({ id }: Address): void {
  phoneStorage.set(
    storageKey(),
    getAddresses().filter((entry) => entry.id !== id),
  )
}
