import { answers, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { members } from '../world/community/members'
import { timeText } from '../world/time'
import { part } from '../world/world'

const noSeller = () => refuse(400, '请先成为分销商！')
/** Riders who want to become distributors. */
const applicants = part(() => new Set<string>())

export default answers({
  'POST /shareapi/user/howToSeller': ({ world, rider }) => ({
    is_seller: 0,
    is_disable: 0,
    agent_way: 1,
    on_apply: applicants(world).has(rider.userId) ? 1 : 0,
  }),
  'POST /shareapi/user/applySell': ({ world, rider }) => {
    applicants(world).add(rider.userId)
    return '申请已提交，请等待审核'
  },
  'POST /shareapi/user/myIncome': noSeller,
  'POST /shareapi/user/myGroup': noSeller,
  'POST /shareapi/user/promotionInfo': noSeller,
  'POST /shareapi/user/canCashOut': noSeller,
  'POST /shareapi/user/cashOut': noSeller,
  'POST /shareapi/user/doCashOut': noSeller,
  'POST /shareapi/user/withdrawToWallet': noSeller,
  'POST /shareapi/user/cashOutList': noSeller,
  'POST /shareapi/user/incomeStatement': open(() => ({
    name: '收益说明',
    content: '<p>佣金在订单完成七天后结算，退款订单不计佣金。</p>',
  })),

  'POST /agapi/user/inviteRecord': ({ world, rider, data, origin }) => {
    const invited = members(world).all.filter(({ uid }, place) => uid !== rider.userId && place % 13 === 5)
    const rows = rowsOfPage(invited, data).map(({ uid, nickname, avatar, add_time }) => ({
      uid,
      nickname,
      avatar: new URL(avatar, origin).href,
      create_time: timeText(add_time * 1000),
    }))
    return { count: invited.length, data: rows }
  },
  'POST /agapi/user/getInviteReward': () => ({ count: 3, reward: 150, reward_name: '积分' }),
  'POST /agapi/user/getInviteSetting': open(() => ({
    name: '邀请规则',
    content: '<p>好友用您的邀请码注册并发布第一条动态后，双方各得 50 积分。</p>',
  })),
  'POST /agapi/user/shareHaiBao': open(({ origin }) => ({
    list: ['dawn', 'coast', 'snow'].map((scene, place) => ({
      id: place + 1,
      image: `${origin}/sandbox/pictures/scene-${scene}-${place + 60}.svg`,
    })),
  })),
})
