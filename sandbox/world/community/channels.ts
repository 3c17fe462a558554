import { part, type World } from '../world'
import type { Member } from './members'
import type { Post } from './post'

export interface Channel {
  id: number
  sign: string
  title: string
  scene: string
  /** The names of the boards whose posts it shows; all posts without any. */
  from: string[]
  /** Only posts of this kind. */
  kind?: Post['kind']
  /** A tab of everybody's, which can't be moved. */
  isFixed?: boolean
  /** It is a tab only for members who add it. */
  isOptional?: boolean
  /** Posts that are pushed to it wait a minute for their review. */
  hasReview?: boolean
}

export const channels: Channel[] = [
  { id: 2, sign: 'tuijian', title: '推荐', scene: 'dawn', from: [], isFixed: true },
  { id: 1, sign: 'guanzhu', title: '关注', scene: 'noon', from: [], isFixed: true },
  { id: 18, sign: 'shipin', title: '视频', scene: 'ridge', from: [], kind: 'video' },
  { id: 3, sign: 'quanzi', title: '版块', scene: 'lake', from: [] },
  { id: 4, sign: 'huanti', title: '热榜', scene: 'dusk', from: [] },
  { id: 12, sign: 'motuo', title: '摩旅', scene: 'snow', from: ['摩旅', '路线攻略'] },
  { id: 13, sign: 'gaizhuang', title: '改装', scene: 'garage', from: ['改装', '保养课堂'] },
  { id: 14, sign: 'sheying', title: '随手拍', scene: 'coast', from: ['摄影'], hasReview: true },
  { id: 6, sign: 'tongcheng', title: '同城', scene: 'night', from: ['组队约骑', '骑行', '二手交易'] },
  { id: 19, sign: 'weixinzhibo', title: '直播', scene: 'city', from: [] },
  {
    id: 15,
    sign: 'zhuangbei',
    title: '装备',
    scene: 'still:rescue-workers-helmet',
    from: ['装备'],
    isOptional: true,
  },
  {
    id: 16,
    sign: 'anquan',
    title: '安全',
    scene: 'rain',
    from: ['安全驾驶'],
    isOptional: true,
    hasReview: true,
  },
  { id: 17, sign: 'wenda', title: '问答', scene: 'still:open-book', from: ['用车问答'], isOptional: true },
]

export const carries = ({ kind, from }: Channel, post: Post): boolean =>
  (!kind || post.kind === kind) && (!from.length || from.includes(post.board?.name ?? ''))

/** The tabs of the members who have arranged theirs, by uid. */
export const arrangements = part(() => new Map<string, Channel[]>())

export const tabsOf = (world: World, member?: Member): Channel[] =>
  arrangements(world).get(member?.uid ?? '') ?? channels.filter(({ isOptional }) => !isOptional)

/** Posts that moderators have pushed to channels, the latest first. */
export const pushes = part((): { channel: Channel; post: Post; shownAt: number }[] => [])
