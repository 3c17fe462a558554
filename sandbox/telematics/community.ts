/*
 * Gives the phone app an address that logs the rider in to the community pages and then leads on
 * to the page asked for, and sets up example pages for the web views.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers } from '../frame'
import { signAutoLogin } from '../world/autoLogin'

export default answers({
  'POST /openApi/agr/getAutoLoginUrl': ({ data, origin, rider, world }) => {
    const fields = { ...signAutoLogin(world, rider), redirect: asText(data.dbredirect) }
    // The redirect may contain characters that would break up the query, so each value is encoded:
    // "/pages/index/index" becomes "%2Fpages%2Findex%2Findex".
    const query = Object.entries(fields).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    return `${origin}/#/pages/auto-login/auto-login?${query.join('&')}`
  },
})

export const examples: Examples = {
  'pages/webview/webview2': { query: { pageRoute: '/pages/index/index' } },
  'pages/webview/webview': {
    query: ({ origin }) => ({ url: `${origin}/sandbox/pages/upgrade`, title: '仪表升级' }),
  },
  'pages/webview/webviewFull': {
    query: ({ origin }) => ({ url: `${origin}/index.html?showAgreement=RIDING_REPORT` }),
  },
}
