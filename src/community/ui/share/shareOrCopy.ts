import { host } from '@/kit/webview'
import type { ShareScene } from '@/kit/webview/bridge'
import { postAppMessage } from '@/community/core/appBridge'

/** By the codes of `MixShare`. */
const SCENES: Partial<Record<number, ShareScene>> = { 1: 'WXSceneSession', 2: 'WXSceneTimeline' }

/** Carries out a choice of `MixShare`. Only the phone app can reach WeChat; a browser copies the link instead. */
export function shareOrCopy(code: number, page: { title: string; summary: string; link: string }): void {
  const scene = SCENES[code]
  if (scene && host.isPhone()) postAppMessage(scene, page.summary, page.link, page.title)
  else postAppMessage('copy', page.link)
}
