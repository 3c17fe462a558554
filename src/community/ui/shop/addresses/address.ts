import type { AddressBook, ShippingAddress } from '@/community/api/addresses'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { recordSaver } from '../../inputs/recordSaver'

interface PickChannel {
  sends: { setAddress: [address: ShippingAddress] }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageB/address/address': PickChannel
    '/packageC/points-order/address': PickChannel
  }
}

export type AddressListRoute = '/packageB/address/address' | '/packageC/points-order/address'

/** Opens an address list in pick mode. `setAddress` isn't called if the member leaves it without a choice. */
export async function pickAddress(
  route: AddressListRoute,
  shown: ShippingAddress | undefined,
  setAddress: (address: ShippingAddress) => void,
): Promise<void> {
  const list = await open(route, { query: { type: 'setAddress', id: shown?.id ?? '', ...wayBack() } })
  list.once('setAddress', setAddress)
}

export const regionText = ({ province, city, district }: ShippingAddress): string =>
  [province, city, district].filter(Boolean).join(' ')

/** The text key of what keeps an address from being saved. */
export function addressFault({ real_name, phone, province, detail }: ShippingAddress): string | undefined {
  if (!real_name.trim()) return 'address.needsName'
  if (!/^1\d{10}$/.test(phone)) return 'address.needsPhone'
  if (!province) return 'address.needsRegion'
  return detail.trim() ? undefined : 'address.needsDetail'
}

/** All that a parcel needs to know. */
export const textOf = (address: ShippingAddress): string =>
  [address.real_name, address.phone, regionText(address), address.detail]
    .map((part) => part.trim())
    .join('\n')

export const addressSaver = ({ list, save }: AddressBook) => recordSaver({ list, textOf, save })
