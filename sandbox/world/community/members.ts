import { type Rider, riders } from '../riders'
import { DAY } from '../time'
import { part, type World } from '../world'
import { people } from './stock/people'

/** The site has one department, and every member is in it. */
export const DEPARTMENT = { id: 1, name: '全部车友' }

export interface Member {
  uid: string
  nickname: string
  sex: number
  signature: string
  /** A path on this server. */
  avatar: string
  region: string
  /** The title of a certification. */
  rztx: string
  exp: number
  add_time: number
  /** The code in the links that they share. */
  shareCode: string
  /** The uids of those whom they follow. */
  follows: Set<string>
}

const signatures = ['山里的风比城里的甜', '只在周末出没', '刚上路，请多指教']

const FIRST = 200_001

/** The community's members: every rider of the phone app is one, and there are others. */
class Members {
  private readonly joined = new Map<string, Member>()
  private readonly others: Member[]
  private readonly followTimes = new Map<string, number>()

  constructor(private readonly world: World) {
    this.others = people.map(([nickname, sex, region, face, signature, daysAgo, rztx = ''], place) => ({
      ...this.newcomer(String(FIRST + place), world.now - daysAgo * DAY),
      nickname,
      sex,
      signature,
      region,
      rztx,
      avatar: `/sandbox/pictures/portrait-${face}.svg`,
    }))
    const random = world.random('follows')
    for (const member of this.others) {
      for (const { uid } of random.shuffle(this.others).slice(0, random.whole(4, 16))) {
        if (uid !== member.uid) member.follows.add(uid)
      }
      for (const rider of riders(world).all) if (random.chance(0.3)) member.follows.add(rider.userId)
    }
    // Certified members are better known, and the more so the longer they have been here.
    for (const star of this.others.filter(({ rztx }) => rztx)) {
      const fans = this.others.filter((fan) => fan !== star && random.chance(star.exp / 3000))
      for (const fan of fans) fan.follows.add(star.uid)
    }
  }

  of(rider: Rider): Member {
    const member = this.joined.get(rider.userId) ?? this.join(rider)
    this.joined.set(rider.userId, member)
    return Object.assign(member, { nickname: rider.nickName, avatar: rider.userImg })
  }

  get all(): Member[] {
    return [...riders(this.world).all.map((rider) => this.of(rider)), ...this.others]
  }

  byId(uid: unknown): Member | undefined {
    return this.all.find((member) => member.uid === String(uid))
  }

  fansOf({ uid }: Member): Member[] {
    return this.all.filter(({ follows }) => follows.has(uid))
  }

  /** Follows or unfollows, and returns whether the fan follows now. */
  toggleFollow(fan: Member, { uid }: Member): boolean {
    if (fan.follows.delete(uid)) return false
    fan.follows.add(uid)
    this.followTimes.set(`${fan.uid} ${uid}`, this.world.now)
    return true
  }

  /** The fans gained in the last seven days. The follows that exist at the start are spread over a month. */
  newFansOf(member: Member): Member[] {
    return this.fansOf(member).filter((fan) => {
      const pair = `${fan.uid} ${member.uid}`
      const time = this.followTimes.get(pair) ?? this.world.now - this.world.random(pair).whole(0, 30) * DAY
      return time > this.world.now - 7 * DAY
    })
  }

  private join({ userId, gender, createTime, nickName, userImg, userProvinceName }: Rider): Member {
    const place = Number(userId) % 100
    const friends = this.others.filter((_, index) => place < 2 && index % (place + 3) === 1)
    return {
      ...this.newcomer(userId, createTime),
      nickname: nickName,
      sex: gender,
      signature: signatures[place] ?? '',
      avatar: userImg,
      region: userProvinceName.replace(/省$/, ''),
      follows: new Set(friends.map(({ uid }) => uid)),
    }
  }

  private newcomer(uid: string, time: number): Member {
    return {
      uid,
      nickname: '',
      sex: 0,
      signature: '',
      avatar: '',
      region: '',
      rztx: '',
      exp: Math.floor((this.world.now - time) / DAY) * 3,
      add_time: Math.floor(time / 1000),
      shareCode: `R${uid}`,
      follows: new Set(),
    }
  }
}

export const members = part((world) => new Members(world))

export const level = (exp: number): number => Math.min(9, 1 + Math.floor(exp / 300))

/** The member who sent a request. */
export const memberOf = ({ world, rider }: { world: World; rider: Rider }): Member => members(world).of(rider)

/** A member as the community's back-end shows them. */
export function userRecord(
  { avatar, shareCode: _, follows, region, ...member }: Member,
  origin: string,
  viewer?: Member,
) {
  const picture = new URL(avatar, origin).href
  return {
    ...member,
    id: member.uid,
    avatar: picture,
    avatar_35: picture,
    avatar_64: picture,
    avatar_128: picture,
    avatar_256: picture,
    avatar_icon: '',
    icon: member.rztx ? `${origin}/sandbox/pictures/seal-certified.svg` : '',
    grade: { grade: level(member.exp), icon: '', new_name: [String(level(member.exp)), '骑士'] },
    is_red: 0,
    is_show_dep: 0,
    real_name: '',
    user_position: '',
    draft_count: 0,
    follow: follows.size,
    is_follow: viewer?.follows.has(member.uid) ? 1 : 0,
    follow_me: viewer && follows.has(viewer.uid) ? 1 : 0,
    ip_home: { region },
  }
}
