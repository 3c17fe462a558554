export {
  type LoadPage,
  type LoadStatus,
  type PagedList,
  type PageOfRows,
  type PageReason,
  usePagedList,
} from './pagedList'
