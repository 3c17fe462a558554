import { record, text } from '@/kit/fields'
import { request } from '@/kit/network'
import type { TreeNode } from '@/kit/views/tree'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { BASE_URL, rowsOf } from '@/phone/core/http'

const PROBE_TIMEOUT_MS = 3000

/** Any response will do, whatever its status. */
export const isBackEndReachable = (): Promise<boolean> =>
  request({ url: BASE_URL.openApi || BASE_URL.amapApi, timeout: PROBE_TIMEOUT_MS }).then(
    () => true,
    () => false,
  )

const readRegions = rowsOf(({ id, name }): TreeNode => ({ text: text(name), value: text(id) }))

/** All provinces, all cities and all districts. */
export const getRegionLists = (): Promise<TreeNode[][]> =>
  Promise.all([
    requestQuietly('GET', BaseUrl.getProvinceList).then(readRegions),
    requestQuietly('POST_FORM', BaseUrl.getCityList).then(readRegions),
    requestQuietly('POST_FORM', BaseUrl.getDistrictList).then(readRegions),
  ])

const readDocument = record({ title: text, htmlContent: text, htmlCompletePath: text })

/** The first documents of a catalogue, such as the notes on binding a vehicle. */
export const getCatalogueDocuments = (catalogNo: string) =>
  requestQuietly('POST', BaseUrl.getDocumentsList, {
    catalogNos: [catalogNo],
    pageNum: 1,
    pageSize: 10,
  }).then(rowsOf(readDocument))
