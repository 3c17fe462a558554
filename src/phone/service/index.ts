export { type DocumentRecord, readDocument } from './help/model'
