/*
 * Answers the requests for browsing, searching, reading, collecting, subscribing to and discussing
 * columns. The list handlers filter the columns, cut one page out of the result and turn its rows
 * into records, and a count sent beside a list covers the whole result. Shelves, favourites and
 * remarks belong to the world that comes with the call, so a subscription or comment written by
 * one handler is there for a later one to read. Handlers wrapped in open may run without a rider
 * and have to allow for that, while the others use rider.userId directly.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { rowsOfPage } from '../paging'
import { columnOf, issues, issuesOf, summaryOf } from '../world/community/columns/catalog'
import { columnReviews, remarks } from '../world/community/columns/opinions'
import {
  columnGoodsRecord,
  contentRecord,
  currentIssue,
  entryRecord,
  listPriceOf,
  summaryRecord,
} from '../world/community/columns/records'
import {
  grantColumn,
  mayRead,
  ownsColumn,
  shelfEntry,
  shelfOf,
  shelve,
} from '../world/community/columns/shelves'
import { type Column, columns } from '../world/community/goods'
import { favourites } from '../world/community/mall/marks'
import { members, userRecord } from '../world/community/members'
import { bit, columnRecord, viewOf } from '../world/community/records'
import { dateText } from '../world/time'

const MAX_COMMENT_CHARS = 300
/**
 * Subject ids are positions in subjects plus this offset, so the first subject is 11 and the
 * second is 12. subjectRecord and search both use it and must agree.
 */
const FIRST_SUBJECT_ID = 11

/** The first class shows all kinds; each of the others is one kind. */
const classes = ['精选', '专栏', '图文', '音频', '视频']
/**
 * The set keeps the order in which subjects first occur in columns. Reordering the columns can
 * therefore change the subject ids.
 */
const subjects = [...new Set(columns.map(({ cate_name }) => cate_name))]
/**
 * The inner names must equal a column's cate_name exactly, because subjectRecord finds the columns
 * by comparing these strings.
 */
const categories = { 学骑车: ['骑行技术', '保养维修'], 去远方: ['摩旅', '摄影', '故事'] }

const cards = (found: Column[], { data, origin }: Call, record: typeof columnRecord = columnRecord) =>
  rowsOfPage(found, data).map((column) => record(column, origin))

function classList(call: Call) {
  // Class ids start at 1 for the class with all kinds, while column types start at 0. Id 1 gives
  // kind -1 and no filter, and id 2 gives kind 0, which matches columns of type 0.
  const kind = asNumber(call.data.id) - 2
  return {
    list: cards(
      columns.filter(({ type }) => kind < 0 || type === kind),
      call,
    ),
  }
}

const foundRecord = (column: Column, origin: string) => ({
  ...columnRecord(column, origin),
  ot_price: listPriceOf(column),
  store_info: summaryOf(column),
})

/**
 * Narrows the given columns by keyword, type and subject, then sorts and pages them. The type sent
 * here is one above the column's own, with 0 for all, so 1 finds columns of type 0. The callers
 * choose the starting columns and the record builder.
 */
function search(call: Call, among = columns, record: typeof columnRecord = foundRecord) {
  const { keyword, type, order, category_id } = call.data
  // An id outside the subjects gives undefined, which switches the subject filter off. For
  // example, 12 picks the second subject.
  const subject = subjects[asNumber(category_id) - FIRST_SUBJECT_ID]
  const found = among
    .filter(({ store_name, cate_name }) => `${store_name} ${cate_name}`.includes(asText(keyword)))
    .filter((column) => !asNumber(type) || column.type === asNumber(type) - 1)
    .filter(({ cate_name }) => !subject || cate_name === subject)
  const [field, direction] = asText(order).split(' ')
  // Sorting in place is harmless to the shared columns because filter has already made a new
  // array. Any direction other than asc sorts downwards, and any other field keeps the catalogue
  // order.
  if (field === 'price' || field === 'sales')
    found.sort((a, b) => (Number(a[field]) - Number(b[field])) * (direction === 'asc' ? 1 : -1))
  return { data: cards(found, call, record), count: found.length }
}

function subjectRecord(cate_name: string, origin: string) {
  const own = columns.filter((column) => column.cate_name === cate_name)
  const id = FIRST_SUBJECT_ID + subjects.indexOf(cate_name)
  return { id, cate_name, product_count: own.length, pic: own[0] && columnRecord(own[0], origin).image }
}

/**
 * Finds the requested issue, or the current one if no content_id is sent, and answers with it and
 * its neighbours. An unknown issue still returns the column's details, with contentShow 0.
 */
function reading(call: Call) {
  const { world, data, origin, rider, now } = call
  const view = viewOf(call)
  const column = columnOf(data.id)
  const own = issuesOf(world, column)
  const issue = data.content_id
    ? own.find(({ id }) => id === Number(data.content_id))
    : currentIssue(column, view)
  if (!issue) return { contentShow: 0, columnDetail: columnGoodsRecord(column, view) }

  const isReady = mayRead(world, rider?.userId, issue)
  // A preview or an issue the rider may not read leaves the view count and the reading position
  // alone. A reader without a shelf entry still adds a view. The count rises before contentRecord
  // builds the answer.
  if (isReady && !data.preview) {
    issue.views++
    const entry = shelfEntry(world, rider?.userId, column)
    if (entry) Object.assign(entry, { readAt: now, lastRead: issue })
  }
  // phase counts from 1 while the array counts from 0, so phase 3 sits at index 2 and its
  // neighbours at 1 and 3. At either end the index misses and the neighbour stays undefined. This
  // needs the issues to be in phase order.
  const [last, next] = [own[issue.phase - 2], own[issue.phase]].map(
    (near) => near && entryRecord(near, origin),
  )
  return {
    contentShow: 1,
    isReady: bit(isReady),
    contentPhase: issue.phase,
    contentData: contentRecord(issue, view),
    columnDetail: columnGoodsRecord(column, view),
    last,
    next,
  }
}

/** `kind` 0 all, 1 good, 2 medium, 3 poor. */
const reviewsOf = ({ world, data }: Call, kind: number) =>
  columnReviews(world).filter(
    ({ column, star }) => column.id === Number(data.id) && (!kind || kind === 2 - Math.sign(star - 3)),
  )

const products = (entries: { column: Column }[], { data, origin }: Call) =>
  rowsOfPage(entries, data).map(({ column }) => ({ product: columnRecord(column, origin) }))

export default answers({
  'POST /columnapi/Column_Api/index': open(() =>
    classes.map((name, place) => ({ id: place + 1, name, type: place ? 1 : 2 })),
  ),
  'POST /columnapi/column_api/get_class_list': open(classList),
  'GET /columnapi/column_api/get_class_list': open(classList),
  'POST /columnapi/column_api/get_type_column': open(({ origin }) =>
    Object.entries(categories).map(([cate_name, own], place) => ({
      id: place + 1,
      cate_name,
      child: own.map((subject) => subjectRecord(subject, origin)),
    })),
  ),
  'POST /columnapi/column_api/search': open((call) => search(call)),
  'POST /shareapi/goods/column_list': (call) =>
    search(
      call,
      columns.filter(({ is_free }) => !is_free),
      summaryRecord,
    ),
  'GET /agapi/membership/get_column': open((call) =>
    cards(
      columns.filter((column) => column.is_member_goods || column.is_member_discount),
      call,
    ),
  ),

  'POST /columnapi/column_api/details': open((call) =>
    columnGoodsRecord(columnOf(call.data.id), viewOf(call)),
  ),
  'POST /columnapi/column_api/get_catalog': open(({ world, data, origin }) => {
    const own = issuesOf(world, columnOf(data.id))
    // Reversing comes before paging, so the first page of a descending catalogue starts with the
    // last issue.
    if (asText(data.order).includes('desc')) own.reverse()
    return { list: rowsOfPage(own, data).map((issue) => entryRecord(issue, origin)), count: own.length }
  }),
  'POST /columnapi/column_api/get_content': open(reading),

  'POST /columnapi/column_api/addCollect'({ world, rider, data }) {
    const { id } = columnOf(data.id)
    const marked = favourites(world, rider.userId)
    // Both pid and is_zg are compared, since the same list may hold an entry with an equal pid but
    // no is_zg. Collecting twice adds nothing.
    if (!marked.some(({ pid, is_zg }) => is_zg && pid === id)) marked.unshift({ pid: id, is_zg: 1 })
    return { info: '收藏成功' }
  },
  'POST /columnapi/user_api/add_book_shelf'({ world, rider, data }) {
    shelve(world, rider.userId, columnOf(data.id))
    return { info: '已加入书架' }
  },
  'POST /columnapi/user_api/subscribe'({ world, rider, data }) {
    const column = columnOf(data.id)
    // The grant below relies on refuse not returning. Only free columns get past this point.
    if (!column.is_free) refuse(400, '该课程需要购买')
    grantColumn(world, rider.userId, column)
    return { info: '订阅成功' }
  },
  'POST /columnapi/user_api/get_book_shelf': (call) =>
    products(
      shelfOf(call.world, call.rider.userId).toSorted((a, b) => b.readAt - a.readAt),
      call,
    ),
  'POST /columnapi/user_api/get_buy_goods'(call) {
    const { is_column, keyword, order } = call.data
    const time = order === 'read_time desc' ? 'readAt' : 'boughtAt'
    // Only entries with a boughtAt count as bought, so a column that was merely shelved stays out.
    // An is_column of 1 selects type 0 and 0 selects all other types. Entries that lack the chosen
    // time sort last.
    const found = shelfOf(call.world, call.rider.userId)
      .filter(({ boughtAt, column }) => boughtAt && bit(!column.type) === asNumber(is_column))
      .filter(({ column }) => column.store_name.includes(asText(keyword)))
      .sort((a, b) => (b[time] ?? 0) - (a[time] ?? 0))
    return products(found, call)
  },

  'POST /columnapi/column_api/get_comments': open(({ world, data, origin, rider }) => {
    const found = remarks(world).filter(({ issue }) => issue.id === Number(data.content_id))
    // zan tells whether this rider likes the remark, and is_zan is the number of likes. add_time
    // is in whole seconds, cut down from the milliseconds in time.
    const list = rowsOfPage(found, data).map(({ id, author, comment, time, likes }) => ({
      ...userRecord(author, origin),
      id,
      comment,
      add_time: Math.floor(time / 1000),
      user_home: { region: author.region },
      zan: bit(rider && likes.has(rider.userId)),
      is_zan: likes.size,
    }))
    return { list, count: found.length }
  }),
  'POST /columnapi/user_api/add_comment'({ world, rider, data, now }) {
    const issue = issues(world).find(({ id }) => id === Number(data.content_id)) ?? refuse(400, '内容不存在')
    if (!ownsColumn(world, rider.userId, issue.column)) refuse(400, '订阅后才能参与讨论')
    // Trimming comes before cutting, so leading spaces don't use up the limit, and a remark of
    // spaces alone is refused as empty.
    const comment = asText(data.comment).trim().slice(0, MAX_COMMENT_CHARS) || refuse(400, '请输入评论')
    const all = remarks(world)
    // The id is the length before the insertion, so with five remarks the new one gets 5. Ids stay
    // distinct only while existing ones are below the length and no remark is removed.
    all.unshift({
      id: all.length,
      issue,
      author: members(world).of(rider),
      comment,
      time: now,
      likes: new Set(),
    })
    return { info: '发表成功' }
  },
  'POST /columnapi/user_api/zan_comment'({ world, rider, data }) {
    const { likes } = remarks(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '评论不存在')
    // likes is a set keyed by user id, so liking twice counts once and removing an absent like
    // does nothing.
    likes[asNumber(data.zan) ? 'add' : 'delete'](rider.userId)
  },

  'POST /columnapi/column_api/product_reply_list': open((call) =>
    rowsOfPage(reviewsOf(call, asNumber(call.data.type)), call.data).map(
      ({ id, author, star, comment, pics, time, reply }) => ({
        ...userRecord(author, call.origin),
        id,
        region: author.region,
        star,
        comment,
        pics: pics.map((path) => new URL(path, call.origin).href),
        add_time: dateText(time),
        merchant_reply_content: reply,
      }),
    ),
  ),
  'POST /columnapi/column_api/product_reply_count': open((call) => {
    // The four counts follow the kinds of reviewsOf, which turns stars into a kind by their
    // distance from 3. Five stars give 2 - 1 = 1, three give 2 - 0 = 2 and one gives 2 + 1 = 3.
    const [sum_count, good_count, in_count, poor_count] = [0, 1, 2, 3].map(
      (kind) => reviewsOf(call, kind).length,
    )
    return { sum_count, good_count, in_count, poor_count }
  }),
})

export const situations: Situations = {
  'columns priced in tokens': (world) => void (world.settings.columnCashType = 2),
}

/**
 * Grants the column before the audio and video examples open. The locked article example leaves
 * this out.
 */
const prepare = ({ world, rider }: Scene) => grantColumn(world, rider.userId, columnOf(1001))

export const examples: Examples = {
  'packageC/columns/columns-detail': { query: { sid: FIRST_SUBJECT_ID } },
  'packageC/columnsDetails/columnsDetails': [
    { query: { id: 1002, type: 0 } },
    { name: 'for members', query: { id: 1012 }, taps: ['column.reviews'], guest: true },
  ],
  'packageC/columnsCatalog/columnsCatalog': { query: { id: 1001 } },
  'packageC/columnsContentDetail/columnsContentDetail': { query: { id: 1001, contentId: 100102 } },
  'packageC/columnsEvaluate/list': { query: { id: 1001 } },
  'packageC/columnsRead/readArticle': [
    { query: { id: 1001, contentId: 100101 } },
    { name: 'locked', query: { id: 1001, contentId: 100104 } },
  ],
  'packageC/columnsRead/readAudio': { query: { id: 1001, contentId: 100102 }, prepare },
  'packageC/columnsRead/readVideo': { query: { id: 1001, contentId: 100103 }, prepare },
  'packageC/columnsRead/readSingle': { query: { id: 1007 } },
  'packageC/columnsRead/columnsRead': { query: { id: 1010 } },
  'packageC/bookShelf/myCollect': { taps: ['shelf.manage'] },
}
