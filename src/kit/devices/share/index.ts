/*
 * Shares pages and pictures with other apps, the phone's share menu, the clipboard or the album.
 * Calls for a single card or picture and picks from a share sheet meet in `to`, which chooses the
 * way by target. Where direct sharing isn't supported, it turns to the system menu, and where the
 * browser has no fitting menu either, the user chooses between copying and saving.
 */
import { Cancelled } from '@/kit/failure'
import { choose } from '@/kit/feedback'
import { toFile, viewableAddress } from '@/kit/files'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { saveToAlbum } from '../album'
import { callDevice, failure, unavailable } from '../callDevice'
import { copyText } from '../clipboard'
import { confirmInApp } from '../otherApps'
import { visitApp } from '../screens'
import { type InstalledApp, simulation } from '../simulation'
import { supports } from '../supports'
import { hasShareMenu, openShareMenu } from './menu'
import './texts'

/** A page, or a picture alone. */
export interface ShareContent {
  href?: string
  title?: string
  summary?: string
  picture?: string
}

export interface ShareCard extends ShareContent {
  scene: 'session' | 'timeline' | 'favorite'
  href: string
  title: string
}

/** The destinations that a share sheet offers. */
export type ShareTarget = ShareCard['scene'] | 'weibo' | 'qq' | 'copy' | 'save' | 'system'

/**
 * The last three need no other app's support, so they remain when `supports.sharing` is false.
 */
export const canShareTo = (target: ShareTarget): boolean =>
  supports.sharing || ['copy', 'save', 'system'].includes(target)

/**
 * Maps the service ids that `services` reports to the names under which the simulation knows the
 * apps.
 */
const SERVICES = { weixin: 'wechat', qq: 'qq', sinaweibo: 'weibo' } as const

async function sendBy(app: InstalledApp, content: ShareContent, action: string): Promise<void> {
  const { href, title = '', summary, picture } = content
  // The button's label depends on the action: "post" for Weibo and QQ, otherwise the WeChat scene,
  // as in "device.share.timeline". Without a summary, the link is shown as the text.
  await confirmInApp('share', {
    app,
    title,
    text: summary || href,
    picture: picture && (await viewableAddress(picture)),
    agree: t(`device.share.${action}`),
  })
}

export const share = {
  services: (): Promise<{ id: string; installed: boolean }[]> =>
    callDevice('share', () =>
      Object.entries(SERVICES).map(([id, app]) => ({
        id,
        installed: WITH_STAND_INS && simulation.installed[app],
      })),
    ),

  // The scene becomes the target, and only the rest travels on as content.
  web: ({ scene, ...card }: ShareCard): Promise<void> => share.to(scene, card),

  picture: (path: string, scene: ShareCard['scene']): Promise<void> => share.to(scene, { picture: path }),

  async miniProgram({ id, path = '' }: { id: string; path?: string; type?: number }): Promise<void> {
    if (!WITH_STAND_INS) throw unavailable()
    if (!simulation.installed.wechat) throw failure(2, t('device.noApp'))
    // Records what the other app was given, before it opens: id "abc" with path "pages/a" leaves
    // "abc/pages/a".
    simulation.handedOver = `${id}/${path}`
    const title = t('device.share.program')
    // The visit isn't awaited, so this resolves while the user may still be in the other app.
    await callDevice('share', () => void visitApp({ app: 'wechat', title, text: path }))
  },

  /** The phone's own share menu. */
  async system(content: { text?: string; href?: string; picture?: string }): Promise<void> {
    const { text, href, picture } = content
    const files = picture ? [await toFile(picture)] : undefined
    const data = { text, url: href, files }
    // The check gets the very data to be shared, since a browser may accept links but not files.
    await callDevice('share', () => (hasShareMenu(data) ? openShareMenu(data) : shareByHand(content)))
  },

  /** Shares to the destination that the user picked in a share sheet. */
  to(target: ShareTarget, content: ShareContent): Promise<void> {
    const { href, title, picture = '' } = content
    if (target === 'copy') return copyText(href ?? '')
    if (target === 'save') return saveToAlbum(picture)
    // An unsupported target such as "session" ends up here too. Content with a link goes out as
    // title and link, without its picture; only content without a link sends the picture.
    if (target === 'system' || !canShareTo(target))
      return share.system(href ? { text: title, href } : { picture })
    if (target === 'weibo' || target === 'qq') return sendBy(target, content, 'post')
    return sendBy('wechat', content, target)
  },
}

/** The fallback for browsers without a share menu: the clipboard, or a download. */
async function shareByHand({ text, href, picture }: { text?: string; href?: string; picture?: string }) {
  // Offers just what the content allows. The labels are made from this list in the same order, so
  // the chosen index leads back to its action: with a picture alone, index 0 means saving. Text
  // and link are copied as one line, with a space between them.
  const ways = [
    ...(text || href ? [{ name: 'copy', go: () => copyText([text, href].filter(Boolean).join(' ')) }] : []),
    ...(picture ? [{ name: 'save', go: () => saveToAlbum(picture) }] : []),
  ]
  const chosen = await choose({ entries: ways.map(({ name }) => t(`device.share.${name}`)) })
  // Compared with undefined because 0 is a valid choice, the first entry.
  const way = chosen === undefined ? undefined : ways[chosen]
  if (!way) throw new Cancelled()
  await way.go()
}
