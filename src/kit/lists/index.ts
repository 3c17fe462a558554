export { type LoadPage, type LoadStatus, type PagedList, type PageOfRows, usePagedList } from './pagedList'
