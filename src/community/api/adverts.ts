import { asNumber, type DataRecord } from '@/kit/data'
import { flag, number, readAll, record, type RecordOf, text, texts } from '@/kit/fields'
import type { LoadOptions } from '@/kit/state'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'
import { id } from './records/kinds'

const slotFields = { ad_slot: text, ad_unit_id: text, is_show: flag }
export type AdSlot = RecordOf<typeof slotFields>
const readSlot = (row: DataRecord): AdSlot => readAll(slotFields, row)

export const getUniAdList = () => http.get('/agapi/user/getUniAdList').then(rowsOf(readSlot))
export const getRoutineAdList = () => http.get('/agapi/user/getRoutineAdList').then(rowsOf(readSlot))

/** Bounds of the gap between two adverts in a feed. */
export interface AdGap {
  min: number
  max: number
}

export const getInfomationAdConfig = () =>
  http
    .get('/agapi/user/getInfomationAdConfig')
    .then(dataOf(({ min, max }): AdGap => ({ min: asNumber(min), max: asNumber(max) })))

const openingFields = { id: text, cover: text, url: record({ url: text, target: text }) }
export type OpeningAdvert = RecordOf<typeof openingFields>

/** The full-screen advert shown when the community opens, if one is running. */
export const getOpenList = ({ platform, is_first }: { platform: 'ios' | 'android'; is_first?: 1 }) =>
  http
    .post('/agapi/adv/get_open_list', { platform, is_first })
    .then(dataOf((data) => (data.id ? readAll(openingFields, data) : undefined)))

/** Counts a tap on the full-screen advert. */
export const clickPopCensus = (id: Id) => http.post('/agapi/adv/click_pop_census', { id }).then(infoOf)

const advertFields = {
  id: text,
  /** 1: its picture is `pic`. */
  type: number,
  pic: text,
  pic_350_150: text,
  link_url: record({ url: text, title: text, target: text }),
  jump_page: text,
  jump_id: id,
  /** The platforms that show it: empty means all, "5" is this app. */
  platform: texts,
}
export type AdvertRecord = RecordOf<typeof advertFields>

/** The adverts of an advert space, cached for an hour. */
export const getAdvertisingSpace = (space: number, options?: LoadOptions) =>
  http
    .request({ url: '/agapi/adv/adv', data: { space }, cache: { cacheTime: 3600, uni: space }, ...options })
    .then(rowsOf(record(advertFields)))

export const clickCensus = (id: Id) => http.post('/agapi/adv/clickCensus', { id }).then(infoOf)
/** Counts a tap on an entry of a navigation grid. */
export const clickNav = (id: Id) => http.post('/agapi/common/clickNav', { id }).then(infoOf)
