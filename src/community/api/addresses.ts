import { flag, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'

export const readAddress = record({
  id: text,
  real_name: text,
  phone: text,
  province: text,
  city: text,
  district: text,
  detail: text,
  is_default: flag,
})
export type ShippingAddress = ReturnType<typeof readAddress>

const addressBook = (base: string) => ({
  list: () => http.get(`${base}/user_address_list`).then(rowsOf(readAddress)),

  /** Undefined if the member has none. */
  getDefault: () =>
    http
      .get(`${base}/user_default_address`)
      .then(dataOf((data) => (data.id ? readAddress(data) : undefined))),

  /** Updates an address, or adds it if it has no `id`. */
  save: ({ id, is_default, ...address }: ShippingAddress) =>
    http
      .change(
        `${base}/edit_user_address`,
        { ...address, id: id || undefined, is_default: Number(is_default) },
        id ? 'harmless' : 'once',
      )
      .then(infoOf),

  remove: (id: string) => http.change(`${base}/remove_user_address`, { id }, 'once').then(infoOf),
})
export type AddressBook = ReturnType<typeof addressBook>

// The mall and the points shop each keep their own addresses.
export const mallAddresses = addressBook('/ebapi/user_api')
export const pointsAddresses = addressBook('/shopapi/user_api')
