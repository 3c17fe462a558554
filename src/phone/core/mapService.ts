import { asRecord, asText, type DataRecord } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { request } from '@/kit/network'
import { t } from '@/kit/text'
import { BASE_URL } from './http'
import { settings } from './settings'
import type { LngLat } from './geo'

/** The result of a call to the map provider's web service. Any code but 200 comes as a rejection. */
export interface MapServiceResult {
  /** -100: no response, -101: an HTTP status other than 200, -102: the service refused. */
  code: 200 | -100 | -101 | -102
  data: DataRecord
  message?: string
}

type Fields = Record<string, string | number | undefined>

/** Suggests places for a search text. */
export function getInputTips(keywords: string, fields: Fields = {}): Promise<MapServiceResult> {
  return ask('/v3/assistant/inputtips', { ...fields, keywords })
}

/**
 * Geocoding: looks up the coordinates of an address.
 * @public
 */
export function geo(fields: Fields): Promise<MapServiceResult> {
  return ask('/v3/geocode/geo', { output: 'JSON', ...fields })
}

/** Reverse geocoding: looks up the address of `location`, such as "120.17,30.25". */
export function regeo(fields: Fields): Promise<MapServiceResult> {
  return ask('/v3/geocode/regeo', { output: 'JSON', ...fields })
}

async function ask(path: string, fields: Fields): Promise<MapServiceResult> {
  const fail = (code: MapServiceResult['code'], data: unknown, message: string): never => {
    throw { code, data: asRecord(data), message: message || t('app.requestFailed') }
  }
  const url = BASE_URL.amapApi + path
  const reply = await request({ url, data: { key: settings.amapApiKey, ...fields } }).catch((reason) =>
    fail(-100, reason, failureText(reason)),
  )
  const data = asRecord(reply.data)
  if (reply.status !== 200) fail(-101, reply, asText(data.message))
  if (asText(data.status) !== '1') fail(-102, data, asText(data.info))
  return { code: 200, data }
}

export type AddressComponent = Record<
  'country' | 'province' | 'city' | 'district' | 'township' | 'street',
  string
>

/** Reads the address from a `regeo` response, in which missing strings come as empty arrays. */
export function readRegeocode({ regeocode }: DataRecord): {
  formatted_address: string
  addressComponent: AddressComponent
} {
  const { formatted_address, addressComponent } = asRecord(regeocode)
  const { country, province, city, district, township, street } = asRecord(addressComponent)
  return {
    formatted_address: asText(formatted_address),
    addressComponent: {
      country: asText(country),
      province: asText(province),
      city: asText(city),
      district: asText(district),
      township: asText(township),
      street: asText(street),
    },
  }
}

/** Looks up the address that is added to the phone's own positions. */
export async function addressAt(place: { latitude: number; longitude: number }): Promise<AddressComponent> {
  const { data } = await regeo({ location: `${place.longitude},${place.latitude}` })
  return readRegeocode(data).addressComponent
}

/** The URL of a static map picture around a place. */
export function staticMap(
  place: LngLat,
  options: { width: number; height: number; zoom?: number; scale?: 1 | 2; markers?: string },
): string {
  const { width, height, zoom = 14, scale = 1, markers } = options
  const fields = new URLSearchParams({ location: place.join(), zoom: `${zoom}`, size: `${width}*${height}` })
  if (markers) fields.set('markers', markers)
  fields.set('scale', `${scale}`)
  fields.set('key', settings.amapApiKey)
  return `${BASE_URL.amapApi}/v3/staticmap?${fields}`
}
