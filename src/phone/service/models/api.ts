import { isRecord } from '@/kit/data'
import { optionalNumber, record, text } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type DocumentRecord, readDocument } from '../help/model'

/** A series, one of its styles, or a configuration of a style. */
export type CarModelRecord = ReturnType<typeof readCarModel>
const readCarModel = record({
  modelId: text,
  /** Of a series. */
  modelNameReal: text,
  modelName: text,
  /** Of a style: the price and the id of its cheapest configuration. */
  minPrice: optionalNumber,
  minPriceModelId: text,
  /** Of a configuration. */
  price: optionalNumber,
})

const ALL = { pageSize: 0, pageNum: 1 }

function queryModelsOnSale(query: object): Promise<PageOfRows<CarModelRecord>> {
  const onSale = { ...query, businessStatus: 1 }
  return requestQuietly('POST', BaseUrl.queryCarModelListV2, onSale).then(pageOf(readCarModel))
}

export async function queryCarSeriesList(): Promise<CarModelRecord[]> {
  return (await queryModelsOnSale({ ...ALL, modelLevel: 3 })).rows
}

/** The styles of one series, or of all for "". */
export function queryStyles(modelParent: string, page: typeof ALL): Promise<PageOfRows<CarModelRecord>> {
  return queryModelsOnSale({ ...page, modelLevel: 2, modelParent, concatModelName: true })
}

export async function queryConfigurations(modelParent: string): Promise<CarModelRecord[]> {
  return (await queryModelsOnSale({ ...ALL, modelLevel: 1, modelParent, concatModelName: true })).rows
}

/** A configuration's introduction; its text only comes with `hasHtmlFlag`. */
export async function queryCarModelDoc(
  modelsByParent: string,
  options: { hasHtmlFlag?: 1 } = {},
): Promise<DocumentRecord | undefined> {
  const query = { modelsByParent, catalogNo: 'NEW_CAR_INTRO', ...options }
  const { data } = await requestQuietly('POST', BaseUrl.queryCarModelDoc, query)
  return isRecord(data) ? readDocument(data) : undefined
}
