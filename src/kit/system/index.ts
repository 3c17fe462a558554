/*
 * Tells which app's browser the document runs in, reads and saves the locale, and passes on the
 * exports of its sibling modules.
 */
import { simulation } from '@/kit/devices/simulation'
import { WITH_STAND_INS } from '@/kit/standIns'
import { installation } from './installation'

export * from './address'
export * from './appearance'
export * from './info'
export * from './lifecycle'

export type BrowserKind = 'wechat' | 'wecom' | 'dingtalk' | 'plain'

export function browserKind(): BrowserKind {
  if (WITH_STAND_INS && simulation.browser) return simulation.browser
  const { userAgent } = navigator
  // WeCom's user agent also contains "MicroMessenger", so it has to be tested first, or it would
  // count as WeChat.
  if (/wxwork/i.test(userAgent)) return 'wecom'
  if (/MicroMessenger/i.test(userAgent)) return 'wechat'
  return /DingTalk/i.test(userAgent) ? 'dingtalk' : 'plain'
}

/** "zh-CN", "en-US", …: the locale that was set and saved, or else the browser's. */
export function getLocale(): string {
  return installation.locale || navigator.language
}

export function setLocale(locale: string): void {
  installation.locale = locale
}
