/*
 * Answers the requests about logging in, bound accounts and invitations. `logIn` builds the
 * response for a rider who has been recognised, and is exported so that other ways of logging in
 * give the same one. Handlers wrapped in `open` do without a session; the others receive the rider
 * from the frame.
 */
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { checkAutoLogin, signAutoLogin } from '../world/autoLogin'
import { encipher } from '../world/community/cipher'
import { identities, inviterOf } from '../world/community/identities'
import { acceptInvitation } from '../world/community/invitations'
import { members } from '../world/community/members'
import { ownRecord } from '../world/community/ownRecord'
import { type Rider, riders } from '../world/riders'
import { DAY } from '../world/time'

/** Opens a session and returns the response that all ways of logging in share. */
export function logIn({ world, origin }: Pick<Call, 'world' | 'origin'>, rider: Rider) {
  // `token_time` is a moment seven days ahead on the world's clock, in whole seconds.
  return {
    user: ownRecord(world, members(world).of(rider), origin),
    token: riders(world).openSession(rider),
    token_time: Math.floor((world.now + 7 * DAY) / 1000),
    info: '登录成功',
  }
}

/**
 * Keeps three characters and covers the next four: 13800000001 becomes 138****0001. A text of
 * fewer than seven stays as it is.
 */
const hidden = (text: string) => text.replace(/(?<=^.{3}).{4}/, '****')

export default answers({
  'POST /commonapi/User/userWebsiteAutoLogin': open((call) => {
    // Gives the rider or a word for what is wrong, so both words must be dealt with before a
    // session is opened.
    const rider = checkAutoLogin(call.world, call.data)
    if (rider === 'expired') return refuse(400, '登录链接已过期，请重新打开')
    if (rider === 'forged') return refuse(400, '登录签名有误')
    return logIn(call, rider)
  }),
  'POST /agapi/user/getBindAccount': ({ rider, world }) => ({
    phone: hidden(rider.telephone),
    email: rider.email,
    wechat: identities(world).isBound('weixin', rider) ? hidden(`wx_${rider.userId}`) : '',
    phone_enc: encipher(rider.telephone),
    email_enc: encipher(rider.email),
  }),
  'GET /agapi/user/inviteCode': ({ rider, world }) => ({ code: members(world).of(rider).shareCode }),
  'POST /agapi/user/weiXinInvite'({ world, data, rider }) {
    acceptInvitation(world, members(world).of(rider), inviterOf(world, data.invite_code).uid)
  },
})

export const examples: Examples = {
  'pages/auto-login/auto-login': {
    guest: true,
    storage: () => ({ loginStarted: { service: 'platform', time: Date.now() } }),
    // Signed when the example is opened, because a link made earlier could have expired.
    query: ({ world, rider }) => signAutoLogin(world, rider),
    leadsTo: 'pages/index/index',
  },
  'pages/index/logging': { shows: ['nothing'] },
}
