import { record, text } from '@/kit/fields'
import { http, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from '../arguments'
import { id } from './kinds'

// What the moderators' lists have in common.

export interface BoardPage extends PageQuery {
  /** "" for all boards that the member moderates. */
  fid: Id
}

/** Makes the operation that loads a page of such a list. */
export const boardList =
  <Row>(path: string, read: (row: unknown) => Row) =>
  ({ fid, page, row }: BoardPage) =>
    http.post(path, { fid, page, row }).then(rowsOf(read))

export const boardName = record({ id, name: text })
export type BoardName = ReturnType<typeof boardName>
