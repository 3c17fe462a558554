import { type Rider, riders } from './riders'
import { part, type World } from './world'

export const WECHAT = 'wechat:mobile'
export const APPLE = 'apple:mobile'

/** The id of the WeChat account that an authorization code stands for. */
export const weChatId = (code: string): string => `wx-${code}`

interface Binding {
  socialType: string
  openId: string
  rider: Rider
}

/** The WeChat and Apple accounts that riders have bound. A rider has at most one of each kind. */
class SocialAccounts {
  private bindings: Binding[] = []

  constructor(private readonly world: World) {}

  /** A cancelled rider's accounts are free again. */
  owner(socialType: string, openId: string): Rider | undefined {
    const found = this.bindings.findLast((held) => held.socialType === socialType && held.openId === openId)
    return found && riders(this.world).byId(found.rider.userId)
  }

  typesOf(rider: Rider): string[] {
    return this.bindings.filter((held) => held.rider === rider).map(({ socialType }) => socialType)
  }

  bind(rider: Rider, socialType: string, openId: string): void {
    this.unbind(rider, socialType)
    this.bindings.push({ socialType, openId, rider })
  }

  unbind(rider: Rider, socialType: string): void {
    this.bindings = this.bindings.filter((held) => held.rider !== rider || held.socialType !== socialType)
  }
}

export const socialAccounts = part((world) => new SocialAccounts(world))
