import { createRequire } from 'node:module'
import type { IconifyJSON } from '@iconify/types'
import { families } from '@/community/ui/icons/families'
import { answers, refuse, reply } from '../frame'

const ACCENT = '#ff6f2e'

/** Files that aren't named after an icon, with the picture that shows what they mean. */
const OTHER_NAMES: Record<string, string> = {
  'all-topic': 'hash',
  backspace: 'backspace',
  'my-topic': 'note-pencil',
  'only-vip': 'crown-fill',
  payImg: 'lock-key-fill',
  postPay: 'coins-fill',
  'qy-weixin-logo': 'chats-circle-fill',
  signIn: 'calendar-check-fill',
  topic: 'hash',
  'vip-price': 'crown-simple-fill',
  'weixin-logo': 'wechat-logo-fill',
}

const named = new Map(
  Object.entries(families['agr-icon'] ?? {}).flatMap(([picture, names]) =>
    names.split(' ').map((name) => [name, picture] as const),
  ),
)

/** The icon pictures that the community's back-end keeps: "fluent--star-24-filled.png", "signIn.png". */
export default answers({
  'GET /public/frontend/icons/*': {
    open: true,
    answer({ path }) {
      const name = decodeURIComponent(path.split('/').pop() ?? '').replace(/\.\w+$/, '')
      const picture = OTHER_NAMES[name] ?? named.get(name.replace(/^(fluent[ _-]+)?/, 'fluent--')) ?? ''
      const set = createRequire(import.meta.url)('@iconify-json/ph/icons.json') as IconifyJSON
      const body = set.icons[picture]?.body ?? refuse(404, 'There is no such icon.')
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 256 256" color="${ACCENT}">${body}</svg>`
      return reply(svg, { type: 'image/svg+xml', headers: { 'cache-control': 'max-age=86400' } })
    },
  },
})
