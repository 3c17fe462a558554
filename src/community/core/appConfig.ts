import { asRecord, asText } from '@/kit/data'

/** Set by `static/websiteConfig.js` before the app starts. All URLs default to the document's origin. */
const site = asRecord(Reflect.get(globalThis, 'websiteConfig'))
/** A build for real back-ends warns when one of these isn't set. */
const key = (name: string, standIn: string): string => asText(site[name], standIn)

/** Ends with "/": paths and static files are appended. */
export const configBaseUrl = asText(site.baseBackEndUrl, `${location.origin}/`)
/** The URL of a static file on the back-end. */
export function getStaticFilePath(file: string): string {
  return `${configBaseUrl}public/frontend/${file}`
}

/** The address of an uploaded file, which may come as a path on the back-end. */
export function fileAddress(value: unknown): string {
  const path = asText(value)
  const isAddress = /^(https?:)?\/\//i.test(path)
  return path && !isAddress ? configBaseUrl + path.replace(/^\//, '') : path
}

/** The community's public URL, for shared links. Ends with "/#/". */
export const configDeployAddress = asText(site.baseFrontEndUrl, `${location.origin}/hybrid/html/cmty/#/`)
/** Identifies this front end to the back-end. */
export const platformToken = asText(site.configPlatformToken, 'community')
/** The AES key shared with the back-end: 64 hexadecimal digits. */
export const cipherKey = key(
  'configCipherKey',
  '6b1f0c7de2a94835b7c4d91e5f3a8026c0d4e7b915a36f8287de41cb90fa5362',
)
/** The URLs of WeChat's and DingTalk's JavaScript SDKs. */
export const weixinScript = asText(site.configWeixinScript, `${location.origin}/weixin/sdk.js`)
export const dingTalkScript = asText(site.configDingTalkScript, `${location.origin}/dingtalk/sdk.js`)
/** The SDK that wakes the phone app from a browser, or leads to its installation. */
export const appInstallScript = asText(site.configAppInstallScript, `${location.origin}/app-install/sdk.js`)

/** Takes the videos that the back-end has signed for. */
export const videoCloudAddress = asText(site.configVideoCloud, `${location.origin}/video-cloud`)

/** The text-polishing service outside the phone app, which otherwise names its own. */
export const aiPolishing = {
  url: asText(site.configAiPolishing, `${location.origin}/ai/polishing/stream`),
  headers: { 'Content-Type': 'application/json; charset=utf-8', 'X-Vezod-Auth': asText(site.configAiAccess) },
}
/** The national register that the ICP filing number links to. */
export const icpSite = asText(site.configIcpSite, 'https://beian.miit.gov.cn')

/** The platform reported to the back-end: "h5", also inside the phone app. */
export const registerPlatform = (): string => 'h5'

/** The advertising network's page that shows an ad unit. */
export const adViewPage = asText(site.configAdViewPage, `${location.origin}/ad-network/view`)

/** Where the map service has its place picker and viewer, and this site's key for them. */
export const mapPages = asText(site.configMapPages, `${location.origin}/map-tools`)
export const mapKey = key('qqMapKey', 'K7QNM-2RJXE-9LHVA-TF4DC-8WPUY-6GSBK')

export const loginPage = '/user/login-reg/ophonelogin'

/** The enabled editions. Edition 2 lets posts carry goods from the mall. */
export const version: readonly number[] = [0, 1]
export const CurrentVersion = '5.1.2'
/** @public */
export const isFullFunc = false
