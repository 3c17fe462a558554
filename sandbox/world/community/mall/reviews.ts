/*
 * Makes up reviews for the mall's goods from a fixed set of texts, and turns a review into the
 * fields of a response. One list holds the reviews of all products: the filter picks a product's
 * reviews from it, and the record derives an id from a review's position. Both compare by
 * identity, so they need the original objects, not copies.
 */
import { dateText, DAY } from '../../time'
import { part, type World } from '../../world'
import { type Member, members } from '../members'
import { pictureOf, type Product, products } from './catalog'

export interface Review {
  product: Product
  author: Member
  star: number
  comment: string
  /** Addresses, or paths on this server. */
  pics: string[]
  suk: string
  time: number
  reply?: string
}

const samples: [star: number, comment: string, reply?: string][] = [
  [5, '跑了一趟皖南川藏线，三天八百公里，没什么可挑的。'],
  [5, '做工比图片上看着好，第二天就到了。', '谢谢支持，祝一路平安。'],
  [4, '东西不错，就是包装简单了点。'],
  [5, '车友推荐的，用了一个月才来评价，值这个价。'],
  [5, '第二次买了，这次是给一起骑车的朋友带的。'],
  [3, '能用，和预期差不多，发货慢了两天。', '抱歉让您久等了。\n活动期间订单较多，我们已经增加了发货人手。'],
  [5, '客服很懂车，问了几句就选对了。'],
  [4, '每天通勤都在用，目前没毛病。'],
  [5, '比门店便宜不少，确认是正品。'],
  [2, '收到时外盒压坏了，换了一次才好。', '很抱歉，已为您换新，并向快递公司反馈。'],
  [5, '周末跑山试了试，满意。'],
  [5, '细节到位，看得出是骑车的人设计的。'],
]

/** The newest first. Every seventh product has none yet. */
export const reviews = part((world) => {
  const random = world.random('reviews')
  // With thirty authors, the remainder test below leaves two or three candidates for each of the
  // twelve places: for product 5 and place 0, indexes 7 and 19. No author fits two places of one
  // product.
  const authors = members(world).all.slice(-30)
  return products(world).flatMap((product) =>
    samples
      .slice(0, product.id % 7 === 6 ? 0 : random.whole(6, samples.length))
      .map(([star, comment, reply], place): Review => {
        // Nobody reviews the same goods twice.
        const author = random.pick(
          authors.filter((_, index) => (index + product.id) % samples.length === place),
        )
        const { suk, paint } = random.pick(product.skus)
        return {
          product,
          author,
          star,
          comment,
          reply,
          pics: place % 4 ? [] : [1, 2, 3].map((view) => pictureOf(product, '', paint, view)),
          suk,
          time: world.now - (2 + place * 5) * DAY,
        }
      }),
  )
})

/** `kind` 0 all, 1 good, 2 medium, 3 poor. */
export const reviewsOf = (world: World, product: Product, kind = 0): Review[] =>
  reviews(world).filter(
    ({ product: own, star }) => own === product && (!kind || kind === (star > 3 ? 1 : star === 3 ? 2 : 3)),
  )

/**
 * Ids count up from the end of the list, so of 40 reviews the first has id 40 and the last has 1.
 * The level rises every 300 points, so 650 gives 3, and it stops at 9.
 */
export function reviewRecord(review: Review, { world, origin }: { world: World; origin: string }) {
  const { author, star, comment, pics, suk, time, reply } = review
  return {
    id: reviews(world).length - reviews(world).indexOf(review),
    nickname: author.nickname,
    avatar: new URL(author.avatar, origin).href,
    level: Math.min(9, 1 + Math.floor(author.exp / 300)),
    region: author.region,
    star,
    comment,
    pics: pics.map((path) => new URL(path, origin).href),
    suk,
    add_time: dateText(time),
    merchant_reply_content: reply,
  }
}
