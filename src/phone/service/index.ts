export { type DocumentRecord, readDocument } from './help/model'
export type { ShopRecord } from './shops/model'
