import { asRecord, asText } from '@/kit/data'

/** Set by `static/websiteConfig.js` before the app starts. Without it everything lies where the document does. */
const site = asRecord(Reflect.get(globalThis, 'websiteConfig'))

/** Ends with "/": paths and static files are appended. */
export const configBaseUrl = asText(site.baseBackEndUrl, `${location.origin}/`)
/** Of the published community, for links that others open; ends with "/#/". */
export const configDeployAddress = asText(site.baseFrontEndUrl, `${location.origin}/hybrid/html/cmty/#/`)
/** Names this front end to the back-end. */
export const platformToken = asText(site.configPlatformToken, 'community')
/** Both sides encipher with it: 64 hexadecimal digits. */
export const cipherKey = asText(
  site.configCipherKey,
  '6b1f0c7de2a94835b7c4d91e5f3a8026c0d4e7b915a36f8287de41cb90fa5362',
)
/** The scripts by which WeChat and DingTalk let the pages in their browsers use the app around them. */
export const weixinScript = asText(site.configWeixinScript, `${location.origin}/weixin/sdk.js`)
export const dingTalkScript = asText(site.configDingTalkScript, `${location.origin}/dingtalk/sdk.js`)

/** What the back-end is told: within the phone app, too, the community is a web page. */
export const registerPlatform = (): string => 'h5'

export const loginPage = '/user/login-reg/ophonelogin'

/** The editions that are switched on: with 2, posts can carry goods of the mall. */
export const version: readonly number[] = [0, 1]
export const CurrentVersion = '5.1.2'
export const isFullFunc = false
