import { answers, open } from '../frame'
import { webPage } from '../webPage'

const style = 'body { padding: 0 } img { display: block; height: 100vh; object-fit: cover; border-radius: 0 }'

/** The advertising network, which draws an ad unit as a page of its own. */
export default answers({
  'GET /ad-network/view': open(() =>
    webPage('广告', '<img src="/sandbox/pictures/promotion-helmets.svg" alt="新款全盔上市">', style),
  ),
})
