import { asText } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { getLanguage } from '@/kit/text'
import { ENV } from '@/phone/core/http'

const COMMUNITY = '/hybrid/html/cmty/index.html'
const LOADING = '/hybrid/html/loading/loading.html'

/** Both documents learn from their address where they are and what to speak. */
const surroundings = (): string => `APP_ENV=${ENV}&APP_LANG=${getLanguage()}`

export function loadingAddress(showBack: boolean): string {
  return `${LOADING}?${showBack ? 'showBack=1&' : ''}${surroundings()}`
}

export function isLoadingAddress(address: string): boolean {
  return address.startsWith(LOADING)
}

/** A developer's own community, in the environment that is made for it. */
function developedCommunity(): string {
  return ENV === 'test_local' ? asText(phoneStorage.get('community_local_address')) : ''
}

/** The signed address leads to the published community; ours takes its route. Undefined when it has none. */
export function communityAddress(signedAddress: string): string | undefined {
  const [, route] = signedAddress.split('/#/')
  const base = developedCommunity() || COMMUNITY
  return route && `${base}#/${route}&${surroundings()}`
}
