import { asNumber, asText } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { cart } from '../world/community/mall/marks'
import { drafts } from '../world/community/drafts'
import { type Member, members, userRecord } from '../world/community/members'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import { part } from '../world/world'

const memberOf = ({ world, data }: Call): Member => members(world).byId(data.uid) ?? refuse(400, '用户不存在')

/** A row of a list of people. */
export function personRecord(member: Member, call: Call) {
  return {
    ...userRecord(member, call.origin, viewOf(call).viewer),
    fans: members(call.world).fansOf(member).length,
    admin: '',
    all_certification_entity_pc: member.rztx ? [{ rztx: member.rztx, name: member.rztx }] : [],
  }
}

export const people = (call: Call, found: Member[]) =>
  rowsOfPage(found, call.data).map((member) => personRecord(member, call))

const followedBy = (call: Call) => {
  const { follows } = memberOf(call)
  return members(call.world).all.filter(({ uid }) => follows.has(uid))
}

/** Whom each rider has blocked. */
const blocked = part(() => new Map<string, Set<string>>())
function blockedBy({ world, rider }: RiderCall): Set<string> {
  const own = blocked(world).get(rider.userId) ?? new Set()
  blocked(world).set(rider.userId, own)
  return own
}

/** Each rider's switches for message popups and recommendations. */
const preferences = part(() => new Map<string, number>())
const setPreference = (name: string) => (call: RiderCall) => {
  preferences(call.world).set(call.rider.userId + name, asNumber(call.data.open))
  return '设置成功'
}

export default answers({
  'POST /agapi/user/getUserInfo': ({ origin, rider, world }) => ({
    ...userRecord(members(world).of(rider), origin),
    draft_count: drafts(world).of(rider.userId).length,
  }),
  'POST /agapi/user/getUserPower': () => ({
    send_thread: 1,
    send_weibo: 1,
    send_video: 1,
    sendQuestion: 1,
    sendAnswer: 1,
    questionnaire_power: { send: 1, result_edit: 1, anonymous: 1, submit_remind: 1 },
    create_circle: 1,
    delete_thread: 0,
    edit_thread: 0,
    edit_my_thread: 1,
    upload_file: 1,
    add_digest: 0,
    height_line: 0,
  }),
  'POST /ebapi/user_api/get_cart_num': ({ world, rider }) => ({
    cart_num: cart(world, rider.userId).length,
    book_num: 0,
  }),

  'POST /agapi/user/userCard': open((call) => {
    const { viewer } = viewOf(call)
    const member = call.data.uid ? memberOf(call) : (viewer ?? refuse(400, '请先登录'))
    const everybody = members(call.world)
    const fans = everybody.fansOf(member)
    const user = userRecord(member, call.origin, viewer)
    return {
      is_me: member === viewer ? 1 : 0,
      is_follow: user.is_follow,
      forum_count: posts(call.world).all.filter(({ author }) => author === member).length,
      my_picture: [],
      visit_history: {
        count: fans.length * 17,
        data: fans.slice(0, 6).map((fan) => userRecord(fan, call.origin)),
      },
      certification: member.rztx ? [{ rztx: member.rztx, name: member.rztx }] : [],
      user: {
        ...user,
        fans: fans.length,
        member_info: [],
        user_background: `${call.origin}/sandbox/pictures/scene-dusk-${member.uid}.svg`,
      },
    }
  }),
  'POST /agapi/user/follow'(call) {
    const { viewer } = viewOf(call)
    const { uid } = memberOf(call)
    if (!viewer || viewer.uid === uid) return refuse(400, '不能关注自己')
    if (viewer.follows.delete(uid)) return { info: '已取消关注' }
    viewer.follows.add(uid)
    return { info: '关注成功' }
  },
  'POST /agapi/user/getMyFans': open((call) => ({
    list: people(call, members(call.world).fansOf(memberOf(call))),
  })),
  'POST /agapi/user/getMyFollowList': open((call) => ({ user: people(call, followedBy(call)) })),
  'POST /agapi/user/searchFollowUserList': open((call) =>
    people(
      call,
      followedBy(call).filter(({ nickname }) => nickname.includes(asText(call.data.nickname))),
    ),
  ),
  'POST /agapi/user/getRecommendedUserList': open((call) => {
    const { viewer } = viewOf(call)
    const others = members(call.world).all.filter(
      (member) => member !== viewer && !viewer?.follows.has(member.uid),
    )
    const fans = ({ uid }: Member) => others.filter(({ follows }) => follows.has(uid)).length
    return people(
      call,
      others.sort((one, other) => fans(other) - fans(one)),
    )
  }),
  'POST /agapi/user/blackList'(call) {
    const { uid } = memberOf(call)
    const own = blockedBy(call)
    if (own.delete(uid)) return { info: '已移出黑名单' }
    own.add(uid)
    return { info: '已加入黑名单' }
  },
  'POST /agapi/user/getBlackList'(call) {
    const own = blockedBy(call)
    return members(call.world)
      .all.filter(({ uid }) => own.has(uid))
      .map((member) => personRecord(member, call))
  },
  'POST /agapi/user/createChat': (call) => ({ to_uid_im: `im${memberOf(call).uid}` }),
  'POST /agapi/user/setUserRecommendOpen': setPreference('recommend'),
  'POST /agapi/user/setUserPopup': setPreference('popup'),
  'POST /agapi/user/getUserPopup': ({ world, rider }) => ({
    open: preferences(world).get(`${rider.userId}popup`) ?? 1,
  }),
})
