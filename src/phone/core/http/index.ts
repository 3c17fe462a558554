/*
 * Gathers what the rest of the app uses from this folder. `ENV` and `userTokenStr` are live
 * bindings, so importers see a change of environment, while `appId` and `tenantId` are read once
 * on load.
 */
import { settings } from '../settings'

export { cacheUtil } from './cache'
export { getClientId, initClientId } from './clientId'
export { BASE_URL, ENV, envOptions, envText, userTokenStr } from './environment'
export { appLogin } from './login'
export { dataOf, pageOf, rowsOf } from './reply'
export type { ApiEnvelope, PageOfRows, RequestFailure } from './reply'
export { request } from './request'
export type { RequestOptions } from './request'
export { sessionToken } from './session'
export type { AppUser } from './session'
export { updateBaseUrlConfig } from './switchEnvironment'
export { uploadFile } from './upload'
export type { UploadFileOptions } from './upload'
export { UserUtil } from './user'

export const { appId, tenantId } = settings
