/*
 * Makes up the reviews of columns and the remarks under their issues from a few stock texts. Both
 * draw their authors from the last 30 members, and both date an entry by its place in its group: 1
 * day back for the first, 3 for the second, and so on. Ids are built from the column's or issue's
 * id plus that place.
 */
import { DAY } from '../../time'
import { part } from '../../world'
import { type Column, columns } from '../goods'
import type { Review } from '../mall/reviews'
import { type Member, members } from '../members'
import { type Issue, issues } from './catalog'

export interface ColumnReview extends Omit<Review, 'product' | 'suk'> {
  id: number
  column: Column
}

const verdicts: [star: number, comment: string, reply?: string][] = [
  [5, '讲得很实在，没有废话，照着练了两个周末就有感觉。', '谢谢，循序渐进，安全第一。'],
  [5, '驾校没教的都在这里了。'],
  [4, '内容不错，希望多一些不同车型的示范。'],
  [3, '对新手合适，骑了几年的会觉得浅。'],
]

/** The newest first. */
export const columnReviews = part((world): ColumnReview[] => {
  const random = world.random('column reviews')
  const authors = members(world).all.slice(-30)
  // The authors are split by remainder, one group for each verdict. For column 1003, place 0 draws
  // from indexes 1, 5, 9 and so on, as (1 + 1003) % 4 is 0.
  return columns.flatMap((column) =>
    verdicts.map(([star, comment, reply], place) => ({
      id: column.id * 100 + place,
      column,
      // Nobody reviews the same course twice.
      author: random.pick(authors.filter((_, index) => (index + column.id) % verdicts.length === place)),
      star,
      comment,
      reply,
      pics: [],
      time: world.now - (1 + place * 2) * DAY,
    })),
  )
})

export interface Remark {
  id: number
  issue: Issue
  author: Member
  comment: string
  time: number
  /** The uids of those who like it. */
  likes: Set<string>
}

const comments = ['原来我一直做错了，周末就去试试。', '已经转给刚提车的朋友了。', '看第二遍又有新收获。']

/** The discussions under all issues, the newest first. */
export const remarks = part((world): Remark[] => {
  const random = world.random('column remarks')
  const others = members(world).all.slice(-30)
  // An issue with an odd id skips the first text and gets two remarks; an even one gets all three.
  return issues(world).flatMap((issue) =>
    comments.slice(issue.id % 2).map((comment, place) => ({
      id: issue.id * 10 + place,
      issue,
      author: random.pick(others),
      comment,
      time: world.now - (1 + place * 2) * DAY,
      likes: new Set(others.slice(0, random.whole(0, 12)).map(({ uid }) => uid)),
    })),
  )
})
