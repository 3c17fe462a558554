import { asNumber, asText } from '@/kit/data'
import { answers, open } from '../frame'
import { page } from '../paging'
import { distance, toPoint, toPosition, town } from '../world/town/town'

/** The dealers of the town, the nearest first where the rider's position is known. */
export default answers({
  'POST /openApi/channelShop/app/v1/queryShopByPage': open(({ data, origin }) => {
    const from = data.lat ? toPoint({ lng: asNumber(data.lng), lat: asNumber(data.lat) }) : undefined
    const shops = town().search('摩托车', from)
    const city = asText(data.cityId)
    const rows = city && city !== '330100' ? [] : shops
    const { list, ...rest } = page(rows, data)
    return {
      ...rest,
      list: list.map(({ id, name, point }, index) => ({
        id,
        name,
        ...toPosition(point),
        address: town().address(toPosition(point))?.text,
        img: `${origin}/sandbox/pictures/landscape-${id}.svg`,
        phoneNumer: `0571-8${String(8_100_000 + index * 7919)}`,
        businessStartHour: '09:00',
        businessEndHour: '18:30',
        distance: from ? Math.round(distance(from, point)) : undefined,
      })),
    }
  }),
})
