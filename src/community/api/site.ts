/*
 * Fetches the site's settings and reports usage figures to the back-end. The two configuration
 * requests hand over the whole record, and callers read from it what they need, as
 * `getTokenSettings` does for the wallet. The statistics requests resolve with the reply itself,
 * without passing it through `infoOf` or `dataOf`.
 */
import { asRecords, asText, type DataRecord } from '@/kit/data'
import { record, text, texts } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'

// The site's settings and statistics.

const whole = (data: DataRecord): DataRecord => data

export const getInitConfig = () => http.get('/agapi/common/getInitConfig').then(dataOf(whole))

/**
 * Other modules apply their own readers to this result, so narrowing it here would take fields
 * away from them.
 */
export const getAppBasicConfig = () => http.get('/agapi/common/getAppBasicConfig').then(dataOf(whole))

export interface CacheTime {
  name: string
  update_time: string
}

/**
 * Accepts any value, so it doesn't depend on the request: `getCacheTime` unwraps the rows
 * unchanged and leaves their shape to this function.
 */
export function readCacheTimes(value: unknown): CacheTime[] {
  return asRecords(value).map(({ name, update_time }) => ({
    name: asText(name),
    update_time: asText(update_time),
  }))
}

/** When the data behind each cache last changed. */
export const getCacheTime = () =>
  http
    .post('/agapi/common/getCacheTime', {})
    .then(rowsOf((row) => row))
    .then(readCacheTimes)

/**
 * A caller that cares whether the count was accepted has to inspect the reply.
 */
export const censusClick = ({ id }: { id: string }) => http.post('/commonapi/system/censusClick', { id })

export const visitViewCount = ({ type }: { type: string }) =>
  http.post('/commonapi/system/visitViewCount', { type })

export const postViewCount = ({ platform, num }: { platform: string; num: number }) =>
  http.post('/commonapi/system/postViewCount', { platform, num })

export const postFirstUser = ({ platform, user_type }: { platform: string; user_type: 'new' | 'active' }) =>
  http.post('/commonapi/system/postFirstUser', { platform, user_type })

/** The download addresses of the phone's app. */
export const getAppVersion = ({ platform }: { platform?: Id }) =>
  http
    .post('/agapi/common/getAppVersion', { platform })
    .then(dataOf(record({ platform: text, version: text, ios_url: text, url: text, content: text })))

/**
 * Which of the features are on.
 * @public
 */
export const getEmpower = () =>
  http.get('/agapi/common/getEmpower').then(dataOf(({ open_list }) => texts(open_list)))
