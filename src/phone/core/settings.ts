import { asText } from '@/kit/data'

/**
 * What differs between deployments. Unset, the app talks to the stand-ins that its own server plays.
 * A build for real back-ends names them in `.env.local` or in its environment:
 *
 *     VITE_OPEN_API=https://rider.example.com
 *     VITE_RSA_PUBLIC_KEY=MIGfMA0GCS…
 */
const given: Record<string, unknown> = import.meta.env
const setting = (name: string, standIn: string): string => asText(given[name], standIn)
/** A build for real back-ends warns when one of these isn't given. */
const key = setting

const own = location.origin
const openApi = setting('VITE_OPEN_API', own)

export const settings = {
  /** Base URLs. `openApi` also serves the download and ride-report pages. */
  openApi,
  testWeb: setting('VITE_TEST_WEB', openApi),
  amapApi: setting('VITE_AMAP_API', `${own}/amapApi`),
  onlinePreview: setting('VITE_ONLINE_PREVIEW', own),

  /** "Inland" offers login and account forms by phone number, "Overseas" by e-mail. */
  appModel: setting('VITE_APP_MODEL', 'Inland'),

  /** Identifies the app to the back-end. */
  appId: setting('VITE_APP_ID', 'rider-app'),
  tenantId: setting('VITE_TENANT_ID', '1'),
  /** Pairs with the back-end's private key. */
  rsaPublicKey: key(
    'VITE_RSA_PUBLIC_KEY',
    'MIGfMA0GCSqGSIb3DQEBAQUAA4GNADCBiQKBgQDbu7vdZKWt1IZyPK/Hcal4nPM7dHHSZ00X2LZV1oTMVhfmmriMXgsEq9dd5KqadeY5OKlOnXvA8q5CQo41Ha2sDvpW1LJUUSjHkx1COYVAE9K0kdKe8Lv96tKR2+QqmL8DQI01zo/noH3zQRpmzicBosc60BegK0hstIt9ZZd1zQIDAQAB',
  ),
  encryptRequests: setting('VITE_ENCRYPT_REQUESTS', '1') === '1',

  /** Serves the map script to web pages. */
  amapWeb: setting('VITE_AMAP_WEB', own),
  /** The map script's key, its security code and the web service's key. */
  amapWebKey: key('VITE_AMAP_WEB_KEY', 'web-key'),
  amapSecurityCode: setting('VITE_AMAP_SECURITY_CODE', ''),
  amapApiKey: key('VITE_AMAP_API_KEY', 'api-key'),

  /** How the names of the dash cams' hotspots begin. */
  dashcamWifiPrefix: setting('VITE_DASHCAM_WIFI_PREFIX', 'LF-DVR'),

  /** The hosts that instrument firmware may be downloaded from, separated by commas. */
  firmwareHosts: setting('VITE_FIRMWARE_HOSTS', openApi.replace(/^\w+:\/\/|\/.*/g, '')),

  /** The streaming endpoint that polishes community posts. */
  aiPolishing: setting('VITE_AI_POLISHING', `${own}/ai/polishing/stream`),
  aiAccess: key('VITE_AI_ACCESS', '0c5e1f7a9b3d4286e0f1a2b3c4d5e6f70'),
  /** Signs the dealer look-up. */
  dealerKey: key('VITE_DEALER_KEY', '4f1d8a60c2b74e9395d7e8a1b0c6f324'),

  /** The customer-service chat: its visitor page and a channel each for "prod" and the rest. */
  chatPage: setting('VITE_CHAT_PAGE', `${own}/chat/visitor`),
  chatChannel: key('VITE_CHAT_CHANNEL', 'k3Vt8mQz1LxR7pWd'),
  chatChannelTest: key('VITE_CHAT_CHANNEL_TEST', 'b9Ys4nHc6JfT2gKa'),

  /** The discover tab: the catalogue of its carousel, and the name and badge of the articles' author. */
  carouselCatalogue: setting('VITE_CAROUSEL_CATALOGUE', 'e83e1f78149211eeb48b005056a3698d'),
  officialName: setting('VITE_OFFICIAL_NAME', '岚峰机车'),
  communityShortName: setting('VITE_COMMUNITY_SHORT_NAME', 'LF'),

  /** The app in the stores, and its mini program. */
  iosAppleId: setting('VITE_IOS_APPLE_ID', '1600000000'),
  appPackageName: setting('VITE_APP_PACKAGE_NAME', 'com.example.rider'),
  /** The stores' websites, for phones whose store app can't be opened. */
  appleStorePage: setting('VITE_APPLE_STORE_PAGE', `${own}/store/apple`),
  androidStorePage: setting('VITE_ANDROID_STORE_PAGE', `${own}/store/android`),
  miniProgramId: setting('VITE_MINI_PROGRAM_ID', 'gh_0a1b2c3d4e5f'),

  /** Six digits that unlock the environment switch on the login page; empty disables it. */
  developerCode: setting('VITE_DEVELOPER_CODE', ''),
}
