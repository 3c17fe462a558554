/*
 * Leads from a destination to a route in a map app on the phone. `handleNavigation` narrows the
 * known apps to the installed ones, lets the rider choose, finds the position and then has the
 * link built and opened. The apps differ only in the table, which holds a link builder for each
 * platform. Since the choice and the position take time, a token from `latestRoute` makes sure
 * that only the newest request opens an app.
 */
import { getPosition, isAppInstalled, openApp, permissions, supports } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { alert, choose, loadingHider, showLoading, toast } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { useLatest } from '@/kit/state'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'

/** The destination, in gcj02 coordinates. */
export interface NavigationTarget {
  /**
   * Numbers or strings, as they go into the link unchanged.
   */
  lat: number | string
  lng: number | string
  title: string
}

interface Point {
  latitude: number
  longitude: number
}

type Platform = 'android' | 'ios'
type LinkBuilder = (target: NavigationTarget, origin: Point) => string

interface MapApp {
  /** A text key. */
  text: string
  /**
   * Android finds and opens the app by `package`; iOS looks for it by `scheme`.
   */
  package: string
  scheme: string
  /** Builds the deep link for route planning; the title is already URL-encoded. */
  link: Record<Platform, LinkBuilder>
}

/**
 * `start` must already contain the "?" and a first parameter, because the rest is joined on with
 * "&". The origin isn't passed on.
 */
const amap =
  (start: string): LinkBuilder =>
  ({ lat, lng, title }) =>
    `${start}&dlat=${lat}&dlon=${lng}&dname=${title}&dev=0&t=0`

/**
 * "%7C" is an encoded "|", which parts the name from the coordinates. `end` holds what differs
 * between the platforms.
 */
const baidu =
  (end: string): LinkBuilder =>
  ({ lat, lng, title }, { latitude, longitude }) =>
    `baidumap://map/direction?origin=${latitude},${longitude}` +
    `&destination=name:${title}%7Clatlng:${lat},${lng}${end}`

const qq: LinkBuilder = ({ lat, lng, title }) =>
  `qqmap://map/routeplan?type=drive&to=${title}&tocoord=${lat},${lng}&referer=moravine_uni_client`

/**
 * The order here is the order in which the rider sees the apps.
 */
const MAP_APPS: MapApp[] = [
  {
    text: 'common.gaodeMap',
    package: 'com.autonavi.minimap',
    scheme: 'iosamap://',
    link: {
      android: amap('amapuri://route/plan/?sid=&did='),
      ios: amap('iosamap://path?sourceApplication=moravine_uni_client'),
    },
  },
  {
    text: 'common.baiduMap',
    package: 'com.baidu.BaiduMap',
    scheme: 'baidumap://',
    link: {
      android: baidu('&coord_type=gcj02&mode=driving&src=andr.baidu.openAPIdemo'),
      ios: baidu('&mode=driving&src=ios.baidu.openAPIdemo'),
    },
  },
  {
    text: 'app.tengxunMap',
    package: 'com.tencent.map',
    scheme: 'qqmap://',
    link: { android: qq, ios: qq },
  },
]

/**
 * Shared by all calls, so that a new one outdates those still waiting.
 */
const latestRoute = useLatest()

/** Lets the rider pick an installed map app and opens the route to the target in it. */
export async function handleNavigation(target: Partial<NavigationTarget>): Promise<void> {
  const { lat, lng, title } = target
  // An incomplete target ends here, before the rider is asked anything.
  if (!lat || !lng || !title) return toast(t('app.appTip83'))
  const installed = MAP_APPS.filter(appLocalFlag)
  if (!installed.length) return toast(t(supports.apps ? 'app.appTip66' : 'device.unavailable'))

  // Taken before the question, so a request made while the list is open counts as newer.
  const isLatest = latestRoute.start()
  const chosen = await choose({
    title: t('app.appTip65'),
    entries: installed.map(({ text }) => t(text)),
    cancelText: t('btn.cancel1'),
  })
  // The index belongs to `installed`, not `MAP_APPS`: with only Tencent installed, 0 means
  // Tencent.
  const app = chosen === undefined ? undefined : installed[chosen]
  if (!app) return

  if (platform() === 'android' && permissions.isUserDenied('location')) {
    permissions.removeUserAuthorized('location')
  }
  // Indoors, it takes the phone several seconds to find itself. Whoever goes back or asks for another route meanwhile
  // has changed their mind.
  showLoading(t('app.loading'))
  try {
    // The indicator goes away whether the position is found, fails or is given up.
    const origin = await whileHere(getPosition({ type: 'gcj02' })).finally(loadingHider())
    // Checked only after the wait, during which another request may have started.
    if (isLatest()) await openURL(app, platform(), { lat, lng, title }, origin)
  } catch (reason) {
    toast(failureText(reason))
  }
}

async function openURL(
  app: MapApp,
  platform: Platform,
  target: NavigationTarget,
  origin: Point,
): Promise<void> {
  // Encoded here, once for all builders; a raw "&" or "#" in the title would cut the parameter
  // short.
  const link = app.link[platform]({ ...target, title: encodeURIComponent(target.title) }, origin)
  try {
    await openApp(platform === 'android' ? { link, package: app.package } : { link })
  } catch (reason) {
    const text = failureText(reason)
    // Failures to open are handled here and don't reach the caller's `catch`. One without a text
    // is passed over in silence.
    if (text) await alert(text)
  }
}

function appLocalFlag(app: MapApp): boolean {
  return isAppInstalled(platform() === 'android' ? { package: app.package } : { scheme: app.scheme })
}

/**
 * Whatever isn't iOS is treated as Android.
 */
const platform = (): Platform => (systemInfo().os === 'ios' ? 'ios' : 'android')
