/*
 * Answers two shop list requests from the world's one set of shops, each with its own field names.
 * Both take their order from byDistance. The pre-sale list is returned whole after a signature
 * check, while the channel list is filtered by city and then paged.
 */
import { createHash } from 'node:crypto'
import { asNumber, asText, type DataRecord } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { page } from '../paging'
import { type Shop, shops, shopsAcrossCountry } from '../world/shops'

/** Must match the app's `dealerKey` setting. */
const DEALER_KEY = process.env.VITE_DEALER_KEY ?? '4f1d8a60c2b74e9395d7e8a1b0c6f324'

/**
 * Hashes the values without their keys, and sorting them makes the order of fields irrelevant.
 * With dmsSecret 'k' and two more values 'x' and 2, the signed text is '2kx'. An extra field in
 * the body changes the hash too.
 */
function checkSignature({ sign, ...values }: DataRecord): void {
  const signed = Object.values(values).map(String).sort().join('')
  const expected = createHash('sha1').update(signed).digest('hex')
  if (values.dmsSecret !== DEALER_KEY || sign !== expected) refuse(500, '签名错误')
}

/** The nearest first where the rider's position is known. */
function byDistance({ world, data }: Call): Shop[] {
  // This is the world's own array, so callers must not reorder it. The sorted case below returns a
  // copy.
  if (!data.lat) return shops(world)
  const away = ({ lng, lat }: Shop) => Math.hypot(lng - asNumber(data.lng), lat - asNumber(data.lat))
  return shops(world).toSorted((one, other) => away(one) - away(other))
}

export default answers({
  'POST /openApi/dms/preSaleShopList': open((call) => {
    checkSignature(call.data)
    const list = byDistance(call).map(({ id, name, province, city, district, street, phone }) => ({
      id,
      title: name,
      province,
      // The app writes all three in a row, and a municipality's province and city have one name.
      city: city === province ? '' : city,
      district,
      address: street,
      mobile: phone,
    }))
    return { list }
  }),
  'POST /openApi/channelShop/app/v1/queryShopByPage': open((call) => {
    const cityId = asText(call.data.cityId)
    // An empty cityId keeps all shops. Filtering comes before paging, so pages are cut from the
    // matches.
    const found = byDistance(call).filter((shop) => !cityId || shop.cityId === cityId)
    const { list, ...rest } = page(found, call.data)
    return {
      ...rest,
      list: list.map(({ id, name, lng, lat, city, district, street, phone }) => ({
        id,
        name,
        lng,
        lat,
        address: city + district + street,
        img: `${call.origin}/sandbox/pictures/scene-shop-${phone.slice(-4)}.svg`,
        phoneNumer: phone,
        businessStartHour: '09:00',
        businessEndHour: '18:30',
      })),
    }
  }),
})

/**
 * Replaces the contents in place, so holders of the array see the new shops.
 */
export const situations: Situations = {
  'three thousand shops': (world) =>
    void shops(world).splice(0, Infinity, ...shopsAcrossCountry(world, 3000)),
}

export const examples: Examples = {
  'pages/baseInfo/storePointMap/storePointMap': [
    { name: 'the country', messages: { transmitData: {} } },
    { name: 'one shop', from: 'pages/home/servePage/shopList', taps: ['岚峰机车旗舰店（滨江店）'] },
  ],
}
