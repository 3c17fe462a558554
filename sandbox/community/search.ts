/*
 * Searches posts, boards, topics and members for a keyword by scanning the world's lists. `holds`
 * decides for all of them whether an entry matches; the routes only choose which texts it sees and
 * how many results to return. The thread and forum routes give one page with the full count, while
 * the combined route gives a short selection of each sort.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open } from '../frame'
import { rowsOfPage } from '../paging'
import { boards } from '../world/community/boards'
import { members } from '../world/community/members'
import { postRecord } from '../world/community/postRecords'
import { boardRecord, topicRecord, viewOf } from '../world/community/records'
import { visiblePosts } from '../world/community/rights'
import { countSearch, hotSearches } from '../world/community/searches'
import { topics } from '../world/community/topics'
import { personRecord } from './members'
import { ofKind } from './posts'

/** A text matches if it contains every word of the keyword. */
function holds({ data }: Call, ...texts: string[]): boolean {
  // `云顶山 日出` becomes two words, and each may be found in a different text: one in the title and
  // the other in a paragraph is a match. Case is ignored on both sides.
  const words = asText(data.keyword).toLowerCase().split(/\s+/).filter(Boolean)
  // `every` is true for an empty list, so without the length check a blank keyword would match
  // everything.
  return words.length > 0 && words.every((word) => texts.some((text) => text.toLowerCase().includes(word)))
}

/**
 * Starts from the posts visible to this caller, so hidden ones affect neither the rows nor the
 * count. With a `fid`, a post that has no board is left out; without one, the board doesn't
 * matter.
 */
const foundPosts = (call: Call) =>
  ofKind(visiblePosts(viewOf(call)), call.data.type).filter(
    ({ title, paragraphs, topic, board }) =>
      (!call.data.fid || board?.id === Number(call.data.fid)) &&
      holds(call, title, topic?.title ?? '', ...paragraphs),
  )
const foundBoards = (call: Call) => boards(call.world).filter(({ name, title }) => holds(call, name, title))

export default answers({
  'POST /agapi/search/thread': open((call) => {
    const found = foundPosts(call)
    // `count` is taken before paging, so it tells the total and not the length of this page.
    return {
      list: rowsOfPage(found, call.data).map((post) => postRecord(post, viewOf(call))),
      count: found.length,
    }
  }),
  'POST /agapi/search/forum': open((call) => {
    const found = foundBoards(call)
    return {
      list: rowsOfPage(found, call.data).map((board) => boardRecord(board, viewOf(call))),
      count: found.length,
    }
  }),
  'POST /agapi/search/all': open((call) => {
    const view = viewOf(call)
    // Only the combined search is counted here, so paging through the thread or forum results
    // doesn't raise a keyword's count again.
    countSearch(call.world, asText(call.data.keyword))
    return {
      thread: foundPosts(call)
        .slice(0, 10)
        .map((post) => postRecord(post, view)),
      forum: foundBoards(call)
        .slice(0, 3)
        .map((board) => boardRecord(board, view)),
      topic: topics(call.world)
        .filter(({ title }) => holds(call, title))
        .map((topic) => topicRecord(topic, view)),
      user: members(call.world)
        .all.filter(({ nickname }) => holds(call, nickname))
        .slice(0, 3)
        .map((member) => personRecord(member, call)),
    }
  }),
  'GET /agapi/search/hot': open(({ world }) => hotSearches(world).map((title) => ({ title }))),
})

/**
 * Queries that need a board are functions, since its id is known only once there is a world.
 */
export const examples: Examples = {
  'packageA/search/search': [
    { query: { search: '云顶山 日出' } },
    { name: 'in a board', query: ({ world }) => ({ source: boards(world)[0]?.id ?? 0, name: '骑行' }) },
  ],
  'packageA/search/search-result': [
    { query: { key: '骑行' } },
    { name: 'nothing found', query: { key: 'R&B' } },
    {
      name: 'in a board',
      query: ({ world }) => ({ key: '山', source: boards(world)[0]?.id ?? 0, name: '骑行' }),
    },
  ],
}
