import { Cancelled } from '@/kit/failure'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { callDevice, failure, unavailable } from './callDevice'
import { guard } from './permissions'
import { type SettingsPage, showSettings, type Visit, visitApp } from './screens'
import { type Device, type InstalledApp, simulation } from './simulation'

const APPS: { name: InstalledApp; package: string; schemes: string[] }[] = [
  { name: 'amap', package: 'com.autonavi.minimap', schemes: ['amapuri', 'androidamap', 'iosamap'] },
  { name: 'baiduMap', package: 'com.baidu.BaiduMap', schemes: ['baidumap'] },
  { name: 'tencentMap', package: 'com.tencent.map', schemes: ['qqmap'] },
  { name: 'wechat', package: 'com.tencent.mm', schemes: ['weixin', 'wechat'] },
  { name: 'alipay', package: 'com.eg.android.AlipayGphone', schemes: ['alipay', 'alipays'] },
  { name: 'qq', package: 'com.tencent.mobileqq', schemes: ['mqq', 'mqqapi'] },
  { name: 'weibo', package: 'com.sina.weibo', schemes: ['sinaweibo'] },
  { name: 'store', package: 'com.android.vending', schemes: ['market', 'itms-apps'] },
]

const schemeOf = (link: string): string => /^([a-z][a-z\d+.-]*):/i.exec(link)?.[1]?.toLowerCase() ?? ''

/**
 * Either the package or the scheme is enough. If they point to different apps, the earlier entry
 * of the table wins, and when that one isn't installed no other is tried.
 */
function findApp(link = '', packageName = ''): InstalledApp | undefined {
  const scheme = schemeOf(link)
  const app = APPS.find((known) => known.package === packageName || known.schemes.includes(scheme))
  return app && simulation.installed[app.name] ? app.name : undefined
}

export function isAppInstalled(target: { scheme?: string; package?: string }): boolean {
  return WITH_STAND_INS && findApp(target.scheme, target.package) !== undefined
}

/** Resolves once the user has confirmed in the other app. */
export async function confirmInApp(device: Device, visit: Visit & { agree: string }): Promise<void> {
  if (!WITH_STAND_INS) throw unavailable()
  if (!simulation.installed[visit.app]) throw failure(2, t('device.noApp'))
  // `callDevice` passes on what the visit resolved with; a falsy answer means that the user did
  // not agree.
  if (!(await callDevice(device, () => visitApp(visit)))) throw new Cancelled()
}

/** An app's link ("amapuri://…") or Android package; rejects when no app takes it. */
export function openApp(target: { link?: string; package?: string }): Promise<void> {
  const { link = '' } = target
  return callDevice('apps', () => {
    if (!WITH_STAND_INS) throw unavailable()
    const app = findApp(link, target.package)
    if (!app) throw failure(2, t('device.noApp'))
    simulation.handedOver = link || target.package || ''
    // Not awaited, so the call resolves without waiting for the user to come back from the other
    // app.
    void visitApp({ app, title: placeIn(link) || t('device.opened') })
  })
}

/** The destination named in a map app's link. */
function placeIn(link: string): string {
  // Takes the first parameter that is present, even if it is empty.
  // "?destination=name:Museum|latlng:31,121" gives "Museum": the prefix and everything from
  // "|latlng:" on are cut off. A link without a query gives "", and `openApp` then uses its
  // general title.
  const query = new URLSearchParams(link.split('?')[1])
  const place = query.get('dname') ?? query.get('to') ?? query.get('destination') ?? ''
  return place.replace(/^name:|\|latlng:.*/g, '')
}

export async function makePhoneCall(number: string): Promise<void> {
  await guard('makePhoneCall', WITH_STAND_INS && simulation.os === 'android' ? ['call'] : [])
  await callDevice('call', () => {
    // Keeps digits, "+", "*" and "#", so "+86 (10) 12-34" becomes "tel:+86101234".
    const link = `tel:${number.replace(/[^\d+*#]/g, '')}`
    if (WITH_STAND_INS) simulation.handedOver = link
    location.assign(link)
  })
}

export function openSettings(screen: SettingsPage): Promise<void> {
  return callDevice('apps', () => {
    if (!WITH_STAND_INS) throw unavailable()
    // Not awaited either: the promise doesn't tell when the user leaves the settings.
    void showSettings(screen)
  })
}
