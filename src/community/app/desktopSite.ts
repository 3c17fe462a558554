import { asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { browserKind, goToAddress, ownAddress, systemInfo } from '@/kit/system'
import { useInit } from '@/community/store'
import { publicAddress } from '@/community/core/publicAddress'
import { queryOf } from './address'

/** Pages that have no counterpart on a desktop. */
const MOBILE_ONLY = 'packageD/bless'

/** A visitor with a large screen, on a page that has a counterpart there. */
export function isDesktopVisit(): boolean {
  return systemInfo().deviceType === 'pc' && !ownAddress().includes(MOBILE_ONLY)
}

/** Redirects desktop visitors to the desktop site. Returns false if they stay. */
export function redirectDesktop(): boolean {
  const { is_jump, jump_type, frame_url } = useInit().config.pc_set
  if (!isDesktopVisit() || !is_jump) return false
  if (jump_type === 2 && browserKind() !== 'wecom') {
    webStorage.set('messageUrl', publicAddress())
    return jumpPcUrl()
  }
  if (jump_type !== 1 || !frame_url) return false
  const [site = '', route = ''] = publicAddress().split('#').map(encodeURIComponent)
  return goToAddress(`${frame_url}/frameweb/index/frameweb?url=${site}&url1=${route}`)
}

/**
 * Goes to the desktop version of the requested page. The stored URL is used twice, as the login there redirects back.
 */
export function jumpPcUrl(code = ''): boolean {
  const { pc_url } = useInit().config.pc_set
  if (!pc_url) return false
  const wanted = asText(webStorage.get('messageUrl'))
  if (wanted && webStorage.get('isJump') === 1) ['messageUrl', 'isJump'].forEach(webStorage.remove)
  else if (wanted) webStorage.set('isJump', 1)

  const address = pc_url + (wanted && desktopPath(wanted))
  const joint = address.includes('?') ? '&' : '?'
  return goToAddress(code ? `${address}${joint}authCode=${encodeURIComponent(code)}` : address)
}

/** The first entry whose `part` occurs in the URL wins. */
const paths: [part: string, path: string, ...parameters: string[]][] = [
  ['forum-detail', 'forum', 'id=fid'],
  ['ucard', 'user', 'uid=id'],
  ['ucenter-list', 'user'],
  ['pages/user/index', 'user'],
  ['my-circle', 'user'],
  ['post-page', 'post/:id'],
  ['immersive-browse', 'post/:id'],
  ['forum-page', 'circle'],
  ['user/admin', 'user/manage'],
  ['sign-in', 'task'],
  ['points/my-points', 'user/points'],
  ['message-page', 'user/message'],
  ['user/message', 'user/message'],
  ['pages/mix-mall/index/knowledge', 'college'],
  ['packageC/columnsDetails/columnsDetails', 'colleges/details', '=id', 'type=type'],
]

function desktopPath(address: string): string {
  const [, path, ...parameters] = paths.find(([part]) => address.includes(part)) ?? []
  if (!path) return ''
  const query = queryOf(address)
  const valueOf = (name = '') => encodeURIComponent(query[name] ?? '')
  const pairs = [...parameters, 'clickId=click_id']
    .map((parameter) => parameter.split('='))
    .filter(([name, source = '']) => name === 'clickId' || query[source])
    .map(([name, source]) => (name ? `${name}=${valueOf(source)}` : valueOf(source)))
  return `${path.replace(':id', valueOf('id'))}?${pairs.join('&')}`
}
