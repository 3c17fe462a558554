/*
 * Shapes columns and their issues into the records that the pages receive. The base card comes
 * from `columnRecord`, and the functions here add prices, the outline, the viewer's own marks and
 * the issue to go on with. A view may have no viewer, which is why lookups take `viewer?.uid`. An
 * issue's body leaves through `contentRecord` alone, after `mayRead` has agreed.
 */
import { dateText } from '../../time'
import type { Column } from '../goods'
import { moneyText } from '../ledger'
import { favourites } from '../mall/marks'
import { planRecord } from '../mall/prices'
import { members } from '../members'
import { hasMembership } from '../memberships'
import { bit, columnRecord, pictureAddress, type View } from '../records'
import { cashType, commissionCents, type Issue, issuesOf, plansOf, pointsGiven, summaryOf } from './catalog'
import { mayRead, ownsColumn, shelfEntry } from './shelves'

/**
 * Issue types. Anything below `AUDIO` is handled as text.
 */
const AUDIO = 2
const VIDEO = 3

/**
 * The first issue shares the column's own picture; later ones append their number, so phase 2 of
 * `x` asks for `x2`.
 */
const pictureOf = ({ column, phase }: Issue, origin: string) =>
  pictureAddress(column.picture + (phase > 1 ? phase : ''), origin)

export const summaryRecord = (column: Column, origin: string) => ({
  ...columnRecord(column, origin),
  store_info: summaryOf(column),
  test_nickname: columnRecord(column, origin).author.nickname,
  num_q: column.product_count,
  income: moneyText(commissionCents(column)),
})

export const entryRecord = (issue: Issue, origin: string) => ({
  id: issue.id,
  type: issue.type,
  name: issue.name,
  img: pictureOf(issue, origin),
  create_time: dateText(issue.time),
  is_trial: bit(issue.isTrial),
})

/**
 * Falls back to the first issue if the column is not on the member's shelf or has no `lastRead`
 * there. Undefined if the column has no issues.
 */
export const currentIssue = (column: Column, { world, viewer }: View): Issue | undefined =>
  shelfEntry(world, viewer?.uid, column)?.lastRead ?? issuesOf(world, column)[0]

/** The price before a reduction. */
export const listPriceOf = ({ price }: Column): string =>
  (Math.ceil(Number(price) * 0.13) * 10 || 9).toFixed(2)

export function columnGoodsRecord(column: Column, view: View) {
  const { world, origin, viewer } = view
  const own = issuesOf(world, column)
  const card = columnRecord(column, origin)
  const current = currentIssue(column, view)
  const marked = viewer ? favourites(world, viewer.uid) : []
  const signature = '一线教练与修车师傅，只讲用得上的。'
  const outline = own.map(({ name }) => `<li>${name}</li>`).join('')
  const teacher = members(world).all.find(({ rztx }) => rztx)
  // `card` is spread first so that the fields below win. `author` replaces the card's whole
  // object, so it spreads `card.author` again to keep the fields it does not set.
  return {
    ...card,
    images: own.slice(0, 3).map((issue) => pictureOf(issue, origin)),
    introduction: `<h3>课程简介</h3><p>${summaryOf(column)}</p><h3>你会学到</h3><ul>${outline}</ul><h3>订阅须知</h3><p>订阅后可反复学习。课程属于虚拟内容，不支持退款。</p>`,
    ot_price: listPriceOf(column),
    cash_type: cashType(world),
    price_project: {
      item: plansOf(world, column).map((plan) => ({ ...planRecord(plan), cash_type: cashType(world) })),
    },
    seller_back: commissionCents(column) / 100,
    score: pointsGiven(column),
    score_name: '积分',
    read_count: own.reduce((sum, { views }) => sum + views, 0),
    create_time: dateText(own[0]?.time ?? world.now),
    author: {
      ...card.author,
      uid: teacher?.uid,
      avatar: `${origin}/sandbox/pictures/portrait-graduation-cap.svg`,
      summary: signature,
      signature,
    },
    is_collect: bit(marked.some(({ pid, is_zg }) => is_zg && pid === column.id)),
    is_set: bit(ownsColumn(world, viewer?.uid, column)),
    is_book_shelf: bit(shelfEntry(world, viewer?.uid, column)),
    is_member: bit(hasMembership(world, viewer?.uid)),
    current: current && entryRecord(current, origin),
  }
}

function bodyOf(issue: Issue, origin: string) {
  const [first, ...rest] = issue.paragraphs.map((paragraph) => `<p>${paragraph}</p>`)
  // Undefined for a text issue, which then gets a picture after its first paragraph instead of a
  // media address. Videos rotate through three files by id: 100302 % 3 is 0, hence `ride-0`.
  const media = { [AUDIO]: 'sounds/lesson.webm', [VIDEO]: `videos/ride-${issue.id % 3}.webm` }[issue.type]
  const picture = media ? '' : `<p><img src="${pictureOf(issue, origin)}" alt=""></p>`
  return {
    content: [first, picture, ...rest].join(''),
    is_cloud: 1,
    media_url: media && `${origin}/sandbox/${media}`,
  }
}

/** Text and media go only to those who may read them. */
export function contentRecord(issue: Issue, { world, origin, viewer }: View) {
  // The trial flag is taken out here because it goes back in under a name that depends on the
  // type: `is_read` for text, `trail` for audio and video.
  const { is_trial, ...entry } = entryRecord(issue, origin)
  // Spreading `false` adds nothing, so a viewer without access still gets the name, picture and
  // view count, but no `content` or `media_url`.
  return {
    ...entry,
    [issue.type < AUDIO ? 'is_read' : 'trail']: is_trial,
    browse_num: issue.views,
    ...(mayRead(world, viewer?.uid, issue) && bodyOf(issue, origin)),
  }
}
