import type { Rider } from '../riders'
import { part, type World } from '../world'
import { type Member, memberOf, members } from './members'

/** What only a member's card and settings show. */
export interface Profile {
  /** `path` is a drawn scene's name, or the path of an upload. */
  photos: { id: number; path: string }[]
  background: string
  school: string
  company: string
  /** Who has looked at the card, the latest first. */
  visitors: Member[]
  /** The uids of those whom the member has blocked. */
  blocked: Set<string>
  wantsPopups: boolean
  wantsRecommendations: boolean
}

export const schools = [
  '浙江大学',
  '杭州电子科技大学',
  '浙江工业大学',
  '中国美术学院',
  '宁波大学',
  '四川大学',
  '湖南大学',
]
export const companies = ['岚峰机车有限公司', '文晖路老周修车铺', '滨江骑行文化有限公司', '云顶山茶业合作社']

const scenes = ['dusk', 'ridge', 'grassland', 'snow', 'noon', 'garage']
/** Cool scenes, since a card's shade turns warm ones brown, and without a motorcycle behind the name. */
const backgrounds = ['noon-4', 'night-3', 'snow-1', 'forest-1', 'noon-1']
const FIRST_RIDER = '100200'

const all = part(() => new Map<string, Profile>())

function firstProfile(world: World, member: Member): Profile {
  const place = Number(member.uid) % 100
  const isFirstRider = member.uid === FIRST_RIDER
  const strangers = members(world).all.filter(
    ({ uid, follows }) => !member.follows.has(uid) && !follows.has(member.uid),
  )
  return {
    photos: scenes
      .slice(0, isFirstRider ? 3 : (place * 5) % 7)
      .map((scene, index) => ({ id: index + 1, path: `scene-${scene}-${place + index}` })),
    background: `scene-${backgrounds[place % backgrounds.length]}`,
    school: schools[place % 12] ?? '',
    company: companies[(place + 2) % 9] ?? '',
    visitors: members(world).fansOf(member),
    blocked: new Set(isFirstRider ? strangers.slice(-2).map(({ uid }) => uid) : []),
    wantsPopups: true,
    wantsRecommendations: true,
  }
}

export function profileOf(world: World, member: Member): Profile {
  const profile = all(world).get(member.uid) ?? firstProfile(world, member)
  all(world).set(member.uid, profile)
  return profile
}

/** The profile of the member who sent a request. */
export const ownProfile = (call: { world: World; rider: Rider }) => profileOf(call.world, memberOf(call))
