import { part } from '../world'
import { type Circle, CircleStatus, firstCircles } from './circles'
import { members } from './members'

type Access = Pick<Board, 'isRestricted' | 'takesApplications' | 'price'>
type Text = [name: string, title: string, picture: string, access?: Access]

/** The boards by group. Their ids count up from that of the phone app's first channel. */
const groups: Record<string, Text[]> = {
  常用: [
    ['骑行', '今天骑了哪儿，什么风', 'dawn'],
    ['改装', '把它变成你的', 'garage'],
  ],
  上路: [
    ['路线攻略', '走过的好路，写给后来人', 'ridge'],
    ['摩旅', '远方，和到远方的路', 'snow'],
    ['组队约骑', '一个人骑得快，一群人骑得远', 'noon'],
    ['安全驾驶', '慢一点，都到家', 'rain'],
  ],
  爱车: [
    ['保养课堂', '自己动手，越骑越顺', 'still:wrench'],
    ['用车问答', '有问必答，先熄火再提问', 'still:open-book'],
    ['二手交易', '好东西接着上路', 'still:money-bag', { takesApplications: true }],
  ],
  生活: [
    ['摄影', '后视镜里的世界', 'still:camera'],
    ['装备', '从头到脚，穿对了再出门', 'still:rescue-workers-helmet'],
    ['闲聊', '茶泡好了，坐', 'still:hot-beverage'],
  ],
  进阶: [
    ['领队之家', '带队的人在这里对表', 'bridge', { isRestricted: true }],
    ['赛道学堂', '把快留在赛道里', 'still:chequered-flag', { price: { type: 1, amount: 30, days: 365 } }],
    ['路书精选', '老领队压箱底的路书', 'still:world-map', { price: { type: 3, amount: 20 } }],
  ],
}

const rules =
  '1、友善发言，对事不对人。\n2、不发危险驾驶内容，山路和高速都一样。\n3、交易请当面验货，谨防受骗。'

const FIRST = 345

export interface Board {
  id: number
  name: string
  group: string
  title: string
  picture: string
  rules: string
  /** The uids of its members. */
  members: Set<string>
  /** How many more have joined one of the site's own boards, which is older than this world. */
  others?: number
  /** The uids of those who manage its posts. */
  moderators: Set<string>
  /** Only members may visit it, and joining takes an application. */
  isRestricted?: boolean
  /** Anybody may visit it, but joining takes an application. */
  takesApplications?: boolean
  /** What joining costs. `type`: 1 yuan, 2 tokens, 3 points. Without `days` it is for good. */
  price?: { type: number; amount: number; days?: number }
  /** Only on a board that a member has founded. */
  circle?: Circle
}

export const isClosed = ({ isRestricted, price }: Pick<Board, 'isRestricted' | 'price'>): boolean =>
  Boolean(isRestricted || price)

/** What the posts of every board are sorted into. */
export const boardClasses = ['综合', '图文', '求助'].map((name, place) => ({ id: place + 1, name }))

/** The site's own boards, then the members' circles that have been approved. */
export const boards = part((world) => {
  const random = world.random('boards')
  const everybody = members(world).all
  return Object.entries(groups)
    .flatMap(([group, entries]) => entries.map((entry) => ({ group, entry })))
    .map(({ group, entry: [name, title, picture, access = {}] }, place): Board => {
      const joined = everybody.filter((_, index) => (index < 2 ? place < 4 : random.chance(0.6)))
      // The first rider of the phone app moderates the first board.
      const moderators = everybody.filter(({ rztx }, index) => rztx === '认证领队' || index + place === 0)
      return {
        id: FIRST + place,
        name,
        group,
        title,
        picture: `/sandbox/pictures/scene-${picture}-${place}.svg`,
        rules,
        members: new Set(joined.map(({ uid }) => uid)),
        others: joined.length * 126 + place * 7,
        moderators: new Set(moderators.map(({ uid }) => uid)),
        ...structuredClone(access),
      }
    })
    .concat(firstCircles().filter(({ circle }) => circle.status === CircleStatus.open))
})
