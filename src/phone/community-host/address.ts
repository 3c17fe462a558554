import { asText } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { getLanguage } from '@/kit/text'
import { ENV } from '@/phone/core/http'

const COMMUNITY = '/hybrid/html/cmty/index.html'
const LOADING = '/hybrid/html/loading/loading.html'

/** Both documents read the environment and the language from their address. */
const environmentQuery = (): string => `APP_ENV=${ENV}&APP_LANG=${getLanguage()}`

export function loadingAddress(showBack: boolean): string {
  return `${LOADING}?${showBack ? 'showBack=1&' : ''}${environmentQuery()}`
}

export function isLoadingAddress(address: string): boolean {
  return address.startsWith(LOADING)
}

/** The address of a community development server; only in the "test_local" environment. */
function developmentAddress(): string {
  return ENV === 'test_local' ? asText(phoneStorage.get('community_local_address')) : ''
}

const addressOf = (route: string): string =>
  `${developmentAddress() || COMMUNITY}#/${route}&${environmentQuery()}`

/** Puts the route of the signed address on the bundled community. Undefined when it has no route. */
export function communityAddress(signedAddress: string): string | undefined {
  const [, route] = signedAddress.split('/#/')
  return route && addressOf(route)
}

/** Loads the community without starting it: it sends nothing until the host calls `onAppOpen`. */
export function standbyAddress(): string {
  return addressOf('pages/auto-login/auto-login?standby=1')
}
