/*
 * Searches posts and boards page by page, or everything at once for a short mixed result. Both
 * ways read posts with `readPost` and boards with `readDirectoryEntry`, so an entry has the same
 * shape wherever it was found. The hot search words come from a request of their own, which takes
 * no keyword.
 */
import { asRecords } from '@/kit/data'
import { dataOf, entriesOf, http, pageOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'
import { readDirectoryEntry } from './records/forum'
import { titleText } from './records/kinds'
import { readFollowUser } from './records/member'
import { readPost } from './records/post'
import { readTopic } from './records/topic'

export interface SearchQuery extends PageQuery {
  keyword: string
  /** The kind of content: "all", "post", "weibo", "video", "question" or "answer". */
  type?: string
  /** Only the posts of this board. */
  fid?: Id
}

export const getSearchResult = ({ keyword, type, fid, page, row }: SearchQuery) =>
  http.post('/agapi/search/thread', { keyword, type, fid, page, row }).then(pageOf(readPost))

/**
 * Takes the shared query type but sends neither `type` nor `fid`: a query with `fid` 5 and `page`
 * 2 still searches all boards for its second page.
 */
export const getSearchResultForum = ({ keyword, page, row }: SearchQuery) =>
  http.post('/agapi/search/forum', { keyword, page, row }).then(pageOf(readDirectoryEntry))

/** The top results of every kind. */
export const getSearchResultAgr = ({ keyword }: { keyword: string }) =>
  http.post('/agapi/search/all', { keyword }).then(
    dataOf(({ thread, forum, topic, user }) => ({
      thread: asRecords(thread).map(readPost),
      forum: asRecords(forum).map(readDirectoryEntry),
      topic: asRecords(topic).map(readTopic),
      user: asRecords(user).map(readFollowUser),
    })),
  )

/** @public */
export const getHotSearchTags = () => http.get('/agapi/search/hot').then(entriesOf(titleText))
