import { refuse } from '../../frame'
import { type Rider, riders } from '../riders'
import { part, type World } from '../world'
import { members } from './members'

export type Provider = 'weixin' | 'qy_weixin' | 'dingding' | 'apple_id'

/** The two users that a provider's page offers: the first rider, and somebody without an account. */
export const KNOWN = 'wind'
export const STRANGER = 'newcomer'

/** Accounts of other services, and the riders whom they are bound to. */
class Identities {
  private readonly bound = new Map<string, Rider>()
  private readonly grants = new Map<string, string>()
  private readonly random

  constructor(private readonly world: World) {
    this.random = world.random('authorisations')
    const [first] = riders(world).all
    for (const provider of ['weixin', 'qy_weixin', 'dingding'] as const) {
      if (first) this.bind(provider, KNOWN, first)
    }
  }

  /** The code that a provider hands out once a person has agreed. */
  grant(provider: Provider, openid: string): string {
    const code = this.random.digits(24)
    this.grants.set(`${provider}:${code}`, openid)
    return code
  }

  /** A code is good once. */
  redeem(provider: Provider, code: string): string {
    const openid = this.grants.get(`${provider}:${code}`) ?? refuse(400, '授权已失效，请重新登录')
    this.grants.delete(`${provider}:${code}`)
    return openid
  }

  riderOf(provider: Provider, openid: string): Rider | undefined {
    const rider = this.bound.get(`${provider}:${openid}`)
    return rider && riders(this.world).all.includes(rider) ? rider : undefined
  }

  bind(provider: Provider, openid: string, rider: Rider): void {
    this.bound.set(`${provider}:${openid}`, rider)
  }

  isBound(provider: Provider, rider: Rider): boolean {
    return this.keysOf(rider).some((key) => key.startsWith(`${provider}:`))
  }

  unbind(provider: Provider, rider: Rider): void {
    for (const key of this.keysOf(rider)) if (key.startsWith(`${provider}:`)) this.bound.delete(key)
  }

  handOver(from: Rider, to: Rider): void {
    for (const key of this.keysOf(from)) this.bound.set(key, to)
  }

  private keysOf(rider: Rider): string[] {
    return [...this.bound].filter(([, owner]) => owner === rider).map(([key]) => key)
  }
}

export const identities = part((world) => new Identities(world))

export function inviterOf(world: World, code: unknown) {
  return members(world).all.find(({ shareCode }) => shareCode === code) ?? refuse(400, '该邀请码无效')
}

/** Members who have left to bind a WeChat account, by ticket. */
export const weChatBindings = part(() => new Map<string, { rider: Rider; jumpUrl: string }>())
