/*
 * Asks the back-end for the tree of models and for the pictures of one model, and has a record
 * reader turn the rows of each answer into typed ones. The tree comes as flat rows, which seriesOf
 * later joins by their modelParent.
 */
import { number, record, text } from '@/kit/fields'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import type { CarModelRow } from '../model'

const readModelRow = record({ modelId: text, modelName: text, modelLevel: number, modelParent: text })

export function getModelTree(): Promise<CarModelRow[]> {
  return requestQuietly('POST', BaseUrl.allCarModelList, { pageSize: 0, pageNum: -1 }).then(
    rowsOf(readModelRow),
  )
}

/** `imgName` is the colour's name, `imgUrls` one address. */
const readModelImage = record({ id: text, imgName: text, imgUrls: text })
/**
 * Derived from the reader, so the type follows when a field is added there.
 */
export type CarModelImage = ReturnType<typeof readModelImage>

/** A model's picture in each of its colours. */
export function getCarModelUrl(modelId: string): Promise<CarModelImage[]> {
  return requestQuietly('POST', BaseUrl.modelDetailImg, { modelId }).then(rowsOf(readModelImage))
}
