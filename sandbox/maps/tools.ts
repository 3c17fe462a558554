/*
 * Serves two small map pages for use in a frame: one shows a pin, the other lets the user pick a
 * place. Both share the same page and differ only in the script that runs once map and pin exist.
 */
import { asText } from '@/kit/data'
import { answers, open, refuse } from '../frame'
import { webPage } from '../webPage'
import { toPosition } from '../world/town/town'

const style = 'body { padding: 0 } #map { height: 100vh }'

/**
 * Joining the pair to the text gives "lng,lat", as the geocoder expects. Where it knows no
 * address, its empty list becomes empty text and the name stays empty too.
 */
const picking = `
map.on('click', async ({ lnglat: { lng, lat } }) => {
  pin.setPosition([lng, lat])
  pin.setMap(map)
  const { regeocode } = await (await fetch('/v3/geocode/regeo?location=' + [lng, lat])).json()
  const { street = '', number = '' } = regeocode.addressComponent.streetNumber ?? {}
  const address = String(regeocode.formatted_address)
  parent.postMessage({ place: { name: street + number, address, latitude: lat, longitude: lng } }, '*')
})`

const PIN =
  '<svg width="32" height="40" viewBox="0 0 32 40" style="display: block"><path fill="#ff6f2e" d="M16 40S2 25 2 15a14 14 0 0 1 28 0c0 10-14 25-14 25"/><circle cx="16" cy="15" r="5" fill="#fff"/></svg>'

const tool = (script: string) =>
  open(({ query }) => {
    if (!query.key) refuse(403, 'INVALID_USER_KEY')
    const middle = toPosition([0, 0])
    // Latitude comes first here, unlike in the map's own pairs: "30.25,120.17". Missing numbers
    // fall back to the town's centre.
    const [lat = middle.lat, lng = middle.lng] = asText(query.coord)
      .split(',')
      .map(parseFloat)
      .filter(Number.isFinite)
    const body = `<div id="map"></div><script src="/maps?key=tools"></script><script>
const center = [${lng}, ${lat}]
const map = new AMap.Map(document.getElementById('map'), { center, zoom: 15 })
const pin = new AMap.Marker({ position: center, anchor: 'bottom-center', content: '${PIN}' })
${script}</script>`
    return webPage('地图', body, style)
  })

/** The map service's own pages, which other sites show in a frame. */
export default answers({
  'GET /map-tools/picker': tool(picking),
  'GET /map-tools/marker': tool('pin.setMap(map)'),
})
