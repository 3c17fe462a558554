import { runInBrowser } from '@/kit/devices/simulation'
import { setTimeouts } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { ownAddress, provideHostInfo, setOwnAddress } from '@/kit/system'
import { host } from '@/kit/webview'
import { preloadHome } from '@/community/home'
import { withCodeInRoute } from './address'

// `main` imports this before all else: the first posts travel while the rest of the app is being evaluated.

/** The home page's route, or none. */
const HOME_ADDRESS = /^(#\/?(pages\/index\/index)?)?(\?|$)/

if (host.isPhone()) provideHostInfo(host.info)
else if (WITH_STAND_INS) runInBrowser()
setOwnAddress(withCodeInRoute(ownAddress()))
setTimeouts({ request: 100_000 })
if (HOME_ADDRESS.test(location.hash)) void preloadHome()
