/*
 * Answers the map provider's web requests from the simulated town: suggestions while typing, an
 * address to a position, a position to an address, and a still picture of the map. Positions
 * travel as "lng,lat" text, which position reads and located writes; in between, the town's search
 * works with points on its plan.
 */
import { asNumber, asText } from '@/kit/data'
import { answers, open, refuse, reply } from '../frame'
import { mapPicture } from '../world/town/picture'
import { type Position, toPoint, toPosition, town } from '../world/town/town'

/** "120.17,30.25" */
function position(text: unknown): Position | undefined {
  // A missing part becomes NaN, so "120.17" alone gives undefined rather than half a position.
  const [lng = NaN, lat = NaN] = asText(text).split(',').map(Number)
  return Number.isFinite(lng) && Number.isFinite(lat) ? { lng, lat } : undefined
}

const located = ({ lng, lat }: Position) => `${lng},${lat}`

export default answers({
  'GET /v3/assistant/inputtips': open(({ data }) => {
    const near = position(data.location)
    const tips = town()
      .search(asText(data.keywords), near && toPoint(near))
      .slice(0, 10)
      .map(({ id, name, kind, point }) => {
        // A found place may have no address; its fields are then empty lists instead of text.
        const address = town().address(toPosition(point))
        return {
          id,
          name,
          district: address ? address.province + address.city + address.district : [],
          adcode: address?.adcode ?? [],
          location: located(toPosition(point)),
          address: address ? address.street + address.number : [],
          typecode: kind,
        }
      })
    return { tips, count: String(tips.length) }
  }),
  'GET /v3/geocode/geo': open(({ data }) => {
    // Only the first hit is returned, so count is "1" or "0", as text.
    const [found] = town().search(asText(data.address))
    if (!found) return { geocodes: [], count: '0' }
    const place = toPosition(found.point)
    const address = town().address(place)
    const geocode = { formatted_address: found.name, ...address, location: located(place), level: '兴趣点' }
    return { geocodes: [geocode], count: '1' }
  }),
  'GET /v3/geocode/regeo': open(({ data }) => {
    const place = position(data.location) ?? refuse(20000, 'INVALID_PARAMS')
    const address = town().address(place)
    // The service writes an empty list where it has no text.
    if (!address)
      return {
        regeocode: { formatted_address: [], addressComponent: { country: '中国', province: [], city: [] } },
      }
    const { province, city, district, adcode, township, street, number, text } = address
    const streetNumber = { street, number, location: located(place) }
    const addressComponent = {
      country: '中国',
      province,
      city,
      district,
      adcode,
      township,
      street,
      streetNumber,
    }
    return { regeocode: { formatted_address: text, addressComponent } }
  }),
  'GET /v3/staticmap': open(({ data }) => {
    // Groups are separated by "|", and each has its style before the colon and its positions after
    // it: "mid,,A:120.17,30.25;120.18,30.26" gives two markers. The style is dropped, and so are
    // positions that can't be read.
    const markers = asText(data.markers)
      .split('|')
      .flatMap((group) => asText(group.split(':')[1]).split(';'))
      .map(position)
      .filter((marker) => marker !== undefined)
    // Without a location the first marker is the centre; with neither, the request is refused.
    const centre = position(data.location) ?? markers[0] ?? refuse(20000, 'INVALID_PARAMS')
    const [width = 400, height = 400] = asText(data.size, '400*400').split('*').map(Number)
    const picture = mapPicture({ centre, zoom: asNumber(data.zoom, 14), width, height, markers })
    // Browsers may keep the picture for a day.
    return reply(picture, { type: 'image/svg+xml', headers: { 'cache-control': 'max-age=86400' } })
  }),
})
