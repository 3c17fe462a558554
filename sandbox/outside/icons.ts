/*
 * Answers requests for the community's icon files with drawings from the Phosphor set. A file name
 * is stripped to its bare form and then looked up, first in the hand-written table and then in the
 * app's own icon families. The result is an SVG whatever the ending of the requested file.
 */
import { createRequire } from 'node:module'
import type { IconifyJSON } from '@iconify-json/ph'
import { families } from '@/community/ui/icons/families'
import { answers, open, refuse, reply } from '../frame'

const ACCENT = '#ff6f2e'

/** The icon to draw for each file whose name isn't an icon's. */
const OTHER_NAMES: Record<string, string> = {
  activity: 'calendar-star-fill',
  'add-circle': 'plus-circle-fill',
  'all-topic': 'hash',
  'arrow-download-24-regular': 'download-simple',
  audio: 'file-audio-fill',
  backspace: 'backspace',
  chongzhi: 'hand-deposit-fill',
  'comment-note-24-filled': 'note-fill',
  'document-24-regular': 'file-fill',
  excel: 'file-xls-fill',
  'file-read': 'file-text-fill',
  huidashouru: 'chat-circle-dots-fill',
  'my-topic': 'note-pencil',
  'only-vip': 'crown-fill',
  payImg: 'lock-key-fill',
  pdf: 'file-pdf-fill',
  picture: 'file-image-fill',
  postPay: 'coins-fill',
  ppt: 'file-ppt-fill',
  'qy-weixin-logo': 'chats-circle-fill',
  signIn: 'calendar-check-fill',
  'signIn-min': 'calendar-check-fill',
  'thumb-like-24-filled': 'thumbs-up-fill',
  tip: 'hand-coins-fill',
  'tixian-copy': 'hand-withdraw-fill',
  topic: 'hash',
  topupvip: 'crown-fill',
  'tuihui-wendaxuanshang': 'arrow-u-up-left-bold',
  tuikuan: 'arrow-u-up-left-bold',
  txt: 'file-txt-fill',
  video: 'file-video-fill',
  'vip-price': 'crown-simple-fill',
  weiguanfeiyong: 'eye-fill',
  weiguanshouru: 'eye-fill',
  'weixin-logo': 'wechat-logo-fill',
  word: 'file-doc-fill',
  xuanshangwenti: 'question-fill',
  zip: 'file-zip-fill',
}

/**
 * Turns the families round: they list, for each picture, its names separated by spaces, while a
 * request brings a name and needs the picture. Where a name occurs twice, the later entry wins.
 */
const named = new Map(
  [families['agr-icon'], families.iconfont].flatMap((family = {}) =>
    Object.entries(family).flatMap(([picture, names]) =>
      names.split(' ').map((name) => [name, picture] as const),
    ),
  ),
)

const icon = open(({ path }) => {
  const file = decodeURIComponent(path.split('/').pop() ?? '')
  // "fluent--star-24-filled.png" becomes "star-24-filled". The prefix may be joined by spaces,
  // underscores or hyphens, and the next line puts it back in the one spelling that the families
  // use.
  const name = file.replace(/\.\w+$/, '').replace(/^fluent[ _-]+/, '')
  // The hand-written table comes first, so an entry there overrides the families: "signIn" gives
  // "calendar-check-fill".
  const picture = OTHER_NAMES[name] ?? named.get(`fluent--${name}`) ?? named.get(`icon${name}`) ?? ''
  // Loaded at the first request for an icon; require keeps the parsed set for the later ones.
  const set = createRequire(import.meta.url)('@iconify-json/ph/icons.json') as IconifyJSON
  const body = set.icons[picture]?.body ?? refuse(404, 'There is no such icon.')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 256 256" color="${ACCENT}">${body}</svg>`
  return reply(svg, { type: 'image/svg+xml', headers: { 'cache-control': 'max-age=86400' } })
})

/** The icon pictures that the community's back-end keeps: "fluent--star-24-filled.png", "signIn.png". */
export default answers({
  'GET /public/frontend/icons/*': icon,
  /** The icons of the bill types. */
  'GET /public/frontend/wallet/type/*': icon,
  'GET /public/frontend/attachment_new/*': icon,
  'GET /Deep/*': icon,
})
