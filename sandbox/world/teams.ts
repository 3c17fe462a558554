import { Ride } from './ride'
import type { Rider } from './riders'
import { MINUTE, SECOND } from './time'
import { type Position, toPosition, town } from './town/town'
import { vehicles } from './vehicles'
import { part, type World } from './world'

export interface Member {
  memberId: string
  nickName: string
  userImg: string
  /** Undefined for a rider without a vehicle. */
  position(now: number): Position | undefined
  isPresent(now: number): boolean
}

export interface Team {
  uuid: string
  teamName: string
  teamPwd: string
  teamLeaderId: string
  destination?: Position & { addressName: string }
  members: Member[]
}

const COMPANIONS = [
  ['老周', 'bear', '老周修车铺'],
  ['追风的阿杰', 'tiger-face', '河坊老街'],
  ['小鹿爱压弯', 'rabbit-face', '文澜美术馆'],
  ['一路向西', 'lion', '澜城站'],
  ['晴天', 'dog-face', '翠柏花园'],
] as const

const MEETING_PLACE = '镜湖音乐喷泉'

/** The teams on the road. Made-up companions ride along in each, so that nobody who tries it rides alone. */
class Teams {
  readonly all: Team[] = []
  private founded = 0

  constructor(private readonly world: World) {
    const team = this.found('镜湖晨骑小队', this.companion(0, 0))
    team.teamPwd = '888888'
    this.gather(team, COMPANIONS.length)
  }

  of(rider: Rider): Team | undefined {
    return this.all.find(({ members }) => members.some(({ memberId }) => memberId === rider.userId))
  }

  found(teamName: string, leader: Member): Team {
    const uuid = `team${++this.founded}`
    const teamPwd = this.world.random(uuid).digits(6)
    const team = { uuid, teamName, teamPwd, teamLeaderId: leader.memberId, members: [leader] }
    this.all.push(team)
    return team
  }

  /** Companions join one after another. */
  invite(team: Team): void {
    team.members.push(
      ...[1, 2, 3].map((index) => this.companion(index, this.world.now + index * 15 * SECOND)),
    )
  }

  /** Fills a team at once and sends it to the lake. */
  gather(team: Team, size: number): void {
    while (team.members.length < size) team.members.push(this.companion(team.members.length, 0))
    const { point } = town().place(MEETING_PLACE)
    team.destination = { ...toPosition(point), addressName: `浙江省杭州市西湖区 ${MEETING_PLACE}` }
  }

  /** When the leader goes, the next real rider leads; without one the team ends. */
  remove(team: Team, memberId: string): void {
    team.members = team.members.filter((member) => member.memberId !== memberId)
    if (memberId !== team.teamLeaderId) return
    const heir = team.members.find((member) => !member.memberId.startsWith('companion'))
    if (heir) team.teamLeaderId = heir.memberId
    else this.all.splice(this.all.indexOf(team), 1)
  }

  /** A real rider is where their current vehicle is. */
  memberOf(rider: Rider): Member {
    const position = (now: number) => {
      const vehicle = vehicles(this.world)
        .of(rider)
        .find(({ current }) => current)
      return vehicle && toPosition(vehicle.ride.at(now).point)
    }
    const { userId: memberId, nickName, userImg } = rider
    return { memberId, nickName, userImg, position, isPresent: () => true }
  }

  private companion(index: number, joinsAt: number): Member {
    const [name, face, home] = COMPANIONS[index % COMPANIONS.length]!
    const round = Math.floor(index / COMPANIONS.length)
    const [from, to] = [town().place(home).point, town().place(MEETING_PLACE).point]
    const ride = new Ride(town().route(from, to, from), { seconds: round * 70, since: this.world.now })
    const since = joinsAt || this.world.now
    // One of them keeps leaving for a minute and coming back.
    const isAway = (now: number) => index === 3 && (now - since) % (3 * MINUTE) > 2 * MINUTE
    return {
      memberId: `companion${index}`,
      nickName: round ? `${name} ${round}` : name,
      userImg: `/sandbox/pictures/portrait-${face}.svg`,
      position: (now) => toPosition(ride.at(now).point),
      isPresent: (now) => now >= joinsAt && !isAway(now),
    }
  }
}

export const teams = part((world) => new Teams(world))
