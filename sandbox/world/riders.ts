/*
 * Keeps the world's riders in memory, finds them by id or account, and opens and checks their
 * sessions. A token carries the rider's id, the current round and a random piece, followed by a
 * signature made with the world's seed. Checking a token means signing its first part again and
 * comparing, so only tokens ended one by one have to be remembered.
 */
import { createHash, randomUUID } from 'node:crypto'
import { makeAllParts, part, type World } from './world'

export interface Rider {
  userId: string
  nickName: string
  telephone: string
  email: string
  password: string
  /** 0: no password set yet. */
  pwdState: number
  /** 0: not given, 1: male, 2: female. */
  gender: number
  birthday: string
  userImg: string
  userProvince: string
  userProvinceName: string
  userCity: string
  userCityName: string
  userDistrict: string
  userDistrictName: string
  createTime: number
}

/** The password of all riders that come with the world. */
const PASSWORD = 'ride2025'

const faces = ['cowboy-hat-face', 'smiling-face-with-sunglasses', 'cat-face', 'robot', 'fox', 'panda']

/**
 * `own` is spread last and overrides the defaults. The place decides the id and the picture,
 * starting over after six faces: place 7 gives 100207 and the second face.
 */
function newRider(place: number, own: Partial<Rider>): Rider {
  return {
    userId: String(100200 + place),
    nickName: '',
    telephone: '',
    email: '',
    password: '',
    pwdState: 0,
    gender: 0,
    birthday: '',
    userImg: `/sandbox/pictures/portrait-${faces[place % faces.length]}.svg`,
    userProvince: '330000',
    userProvinceName: '浙江省',
    userCity: '330100',
    userCityName: '杭州市',
    userDistrict: '330106',
    userDistrictName: '西湖区',
    createTime: Date.parse('2024-03-16T10:24:00+08:00'),
    ...own,
  }
}

class Riders {
  readonly all: Rider[] = [
    newRider(0, {
      nickName: '山野的风',
      telephone: '13800000001',
      email: 'wind@example.com',
      password: PASSWORD,
      pwdState: 1,
      gender: 1,
      birthday: '1993-06-18',
    }),
    newRider(1, {
      nickName: '周末骑士',
      telephone: '13800000002',
      email: 'weekend@example.com',
      password: PASSWORD,
      pwdState: 1,
      gender: 1,
      birthday: '1988-11-02',
      createTime: Date.parse('2024-08-03T09:12:00+08:00'),
    }),
    newRider(2, {
      nickName: '新手小林',
      telephone: '13800000003',
      email: 'lin@example.com',
      gender: 2,
      createTime: Date.parse('2025-10-18T20:41:00+08:00'),
    }),
  ]
  private readonly ended = new Set<string>()
  /** Only counts up, so that a deleted rider's id is never reused. */
  private joined = this.all.length
  /**
   * Written into each token. Raising it makes all earlier tokens fail in `bySession` without
   * listing them.
   */
  private round = 0

  constructor(private readonly world: World) {}

  byId(userId: string): Rider | undefined {
    return this.all.find((rider) => rider.userId === userId)
  }

  byAccount(account: string): Rider | undefined {
    // Riders may have an empty telephone or e-mail, so an empty account would match one of them
    // without the first test.
    return this.all.find((rider) => account && [rider.telephone, rider.email].includes(account))
  }

  join(account: { telephone: string } | { email: string }): Rider {
    // A part that is made later would give the newcomer a past: posts, fans, coupons.
    makeAllParts(this.world)
    const ending = Object.values(account).join('').slice(0, 11).slice(-4)
    const own = { ...account, nickName: `骑士${ending}`, createTime: this.world.now }
    const rider = newRider(this.joined++, own)
    this.all.push(rider)
    return rider
  }

  leave(rider: Rider): void {
    // The rider must be in the list: for one that is not, `indexOf` gives -1 and `splice` would
    // remove the last rider.
    this.all.splice(this.all.indexOf(rider), 1)
  }

  /** The token is signed, not stored, so that sessions survive a restart of the stand-ins. */
  openSession(rider: Rider): string {
    // The random piece tells apart two sessions of one rider, so ending one leaves the other open.
    const login = `${rider.userId}.${this.round}.${randomUUID().slice(0, 8)}`
    return `${login}.${this.sign(login)}`
  }

  bySession(token: string): Rider | undefined {
    // The signature is hexadecimal and has no dots, so the last dot is where it begins.
    const login = token.slice(0, token.lastIndexOf('.'))
    const [userId = '', round] = login.split('.')
    const good = token === `${login}.${this.sign(login)}` && !this.ended.has(token)
    // A rider who has left is no longer found by id, so the token gives undefined even with a
    // matching signature.
    return good && Number(round) === this.round ? this.byId(userId) : undefined
  }

  endSession(token: string): void {
    this.ended.add(token)
  }

  /** Ends every session opened so far. */
  endAll(): void {
    this.round++
  }

  private sign(login: string): string {
    // The seed is part of the hash, so a world with another seed doesn't accept these tokens.
    return createHash('sha256').update(`${this.world.seed}:${login}`).digest('hex').slice(0, 32)
  }
}

export const riders = part((world) => new Riders(world))
