import { hasShareMenu, openShareMenu } from '@/kit/devices/share/menu'
import { supports } from '@/kit/devices/supports'
import { browserKind } from '@/kit/system'
import { host } from '@/kit/webview'
import type { ShareScene } from '@/kit/webview/bridge'
import { postAppMessage } from '@/community/core/appBridge'
import { showFailure } from '../failure'

interface SharedPage {
  title: string
  summary: string
  link: string
}

/** By the codes of `MixShare`. */
const SCENES: Partial<Record<number, ShareScene>> = { 1: 'WXSceneSession', 2: 'WXSceneTimeline' }

/** Whether there is a way to WeChat itself. Elsewhere one entry leads to the browser's share menu. */
export const reachesWeChat = (): boolean => supports.sharing || browserKind() === 'wechat'

/** Only the phone app can reach WeChat. A browser opens its own share menu, or else copies the link. */
export function sendCard(scene: ShareScene, page: SharedPage, copiedLink = page.link): void {
  const card = { title: page.title, url: page.link }
  if (host.isPhone()) postAppMessage(scene, page.summary, page.link, page.title)
  else if (hasShareMenu(card)) openShareMenu(card).catch(showFailure)
  else postAppMessage('copy', copiedLink)
}

/** Carries out a choice of `MixShare`. */
export function shareOrCopy(code: number, page: SharedPage): void {
  const scene = SCENES[code]
  if (scene) sendCard(scene, page)
  else postAppMessage('copy', page.link)
}
