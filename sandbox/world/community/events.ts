import { riders } from '../riders'
import { DAY, HOUR } from '../time'
import { part } from '../world'
import { type Member, members } from './members'

/** [title, picture, starts in days, hours, price, places, area, address, category, text]. No area means online. */
type Plan = [string, string, number, number, number, number, string, string, number, string]

export const eventCategories = [
  {
    id: 1,
    name: '骑行',
    child: [
      { id: 11, name: '日出早餐局' },
      { id: 12, name: '长途摩旅' },
    ],
  },
  {
    id: 2,
    name: '课堂',
    child: [
      { id: 21, name: '安全驾驶' },
      { id: 22, name: '保养维修' },
    ],
  },
  {
    id: 3,
    name: '聚会',
    child: [
      { id: 31, name: '新车试驾' },
      { id: 32, name: '摄影' },
    ],
  },
]

const plans: Plan[] = [
  [
    '云顶山日出骑行',
    'dawn',
    3,
    4,
    0,
    40,
    '杭州市西湖区',
    '云顶山山脚停车场',
    11,
    '四点半集合，六点登顶。山顶有热姜茶和豆浆，太阳出不出来都开饭。',
  ],
  [
    '追着晚霞去海边，两天一夜',
    'coast',
    12,
    34,
    399,
    30,
    '宁波市象山县',
    '石浦老码头',
    12,
    '全程约 360 公里，领队、收队和后勤车齐备。住海边客栈，第二天自由活动。',
  ],
  [
    '紧急避让与刹车实操课',
    'noon',
    6,
    4,
    129,
    16,
    '杭州市滨江区',
    '岚峰骑行学院训练场',
    21,
    '场地封闭，一位教练带四位学员。请穿全套护具，没有的可以现场借。',
  ],
  [
    '周末修车铺：自己换一次机油',
    'garage',
    4,
    3,
    39,
    12,
    '杭州市拱墅区',
    '文晖路老周修车铺',
    22,
    '工具和机油都备好了，带上你的车和一双不怕脏的手。',
  ],
  [
    '巡山 450 新配色试驾日',
    'forest',
    9,
    8,
    0,
    60,
    '杭州市西湖区',
    '滨江大道 88 号体验中心',
    31,
    '每人二十分钟试驾路线，含一段缓坡和三个弯。请带驾驶证。',
  ],
  [
    '手机拍车，线上分享',
    'still:camera',
    2,
    2,
    0,
    0,
    '',
    '',
    32,
    '阿橘讲三个招式，剩下的时间看大家的照片。会前把作品发到摄影版块。',
  ],
  [
    '春季路线分享会',
    'ridge',
    -5,
    3,
    0,
    50,
    '杭州市上城区',
    '庆春西路书店二楼',
    32,
    '六位车友讲六条路，听完的人第二天都请了假。',
  ],
  [
    '老街早餐局第十二期',
    'still:steaming-bowl',
    -16,
    3,
    15,
    30,
    '杭州市上城区',
    '老街牌坊下',
    11,
    '片儿川、油墩儿和葱包桧，吃完绕湖半圈。',
  ],
  [
    '领队与收队进阶营',
    'grassland',
    15,
    8,
    0,
    20,
    '湖州市安吉县',
    '天荒坪游客中心',
    21,
    '只对认证车友开放：队形、手势和掉队之后怎么办。',
  ],
  [
    '环千岛湖三日',
    'forest',
    32,
    56,
    599,
    24,
    '杭州市淳安县',
    '千岛湖广场',
    12,
    '沿湖 420 公里，每天只骑四小时，剩下的时间留给鱼头和日落。',
  ],
  [
    '夜骑钱塘江',
    'dusk',
    5,
    3,
    0,
    30,
    '杭州市滨江区',
    '闻涛路樱花跑道入口',
    11,
    '沿江往返 40 公里，限速 50。',
  ],
]

export interface Enrolment {
  member: Member
  /** The check-in code on the certificate. */
  code: string
  time: number
  /** By the form's fields. */
  answers: Record<string, string>
  check?: { by: Member; time: number }
}

export interface Event {
  id: number
  title: string
  picture: string
  start: number
  end: number
  price: number
  places: number
  area: string
  address: string
  category: number
  text: string
  organiser: Member
  views: number
  /** The uids of those who may check people in, besides the organiser. */
  verifiers: string[]
  /** The fee is in tokens. */
  isInTokens?: boolean
  /** Charged on top of the fee. */
  points?: number
  isForCertified?: boolean
  isCancelled?: boolean
  /** By uid. */
  enrolled: Map<string, Enrolment>
  collected: Set<string>
  liked: Set<string>
}

export const opensAt = ({ start }: Event): number => start - 20 * DAY
export const closesAt = ({ start }: Event): number => start - DAY

export const mayEnrol = ({ isForCertified }: Event, member: Member): boolean =>
  !isForCertified || member.rztx !== ''

/** The activities for which the first rider has a certificate. */
const ATTENDED = [33, 38]

export const events = part((world) => {
  const random = world.random('events')
  const everybody = members(world).all
  const some = (share: number) => new Set(everybody.filter(() => random.chance(share)).map(({ uid }) => uid))
  const today = Math.floor(world.now / DAY) * DAY
  const riderCount = riders(world).all.length
  const firstRider = everybody.slice(0, 1)
  const others = everybody.slice(riderCount)
  const [host = random.pick(others)] = firstRider
  const particulars: Record<number, Partial<Event>> = {
    33: { points: 100 },
    34: { isInTokens: true },
    37: { organiser: host },
    39: { isForCertified: true },
    41: { isCancelled: true, collected: new Set([host.uid]) },
  }

  function fill(event: Event): Event {
    const guests = random.shuffle(others).slice(0, Math.floor((event.places || 30) * 0.6))
    const coming = [...guests, ...(ATTENDED.includes(event.id) ? firstRider : [])]
    for (const member of opensAt(event) < world.now ? coming : []) {
      event.enrolled.set(member.uid, {
        member,
        code: random.digits(10),
        time: Math.min(world.now, closesAt(event)) - random.whole(1, 90) * HOUR,
        answers: { name: member.nickname, mobile: `139${random.digits(8)}` },
        check:
          event.start < world.now
            ? { by: event.organiser, time: event.start - random.whole(0, HOUR) }
            : undefined,
      })
    }
    return event
  }

  return plans.map(
    ([title, picture, days, hours, price, places, area, address, category, text], place): Event => {
      const start = today + days * DAY + (days > 0 ? 22 * HOUR : 0)
      return fill({
        id: 31 + place,
        title,
        picture: `scene-${picture}-${place + 90}`,
        start,
        end: start + hours * HOUR,
        price,
        places,
        area,
        address,
        category,
        text,
        organiser: everybody.find(({ nickname }) => nickname === '岚峰官方') ?? random.pick(everybody),
        views: random.whole(300, 5200),
        verifiers: place < 2 ? [host.uid] : [],
        enrolled: new Map(),
        collected: some(0.3),
        liked: some(0.5),
        ...particulars[31 + place],
      })
    },
  )
})
