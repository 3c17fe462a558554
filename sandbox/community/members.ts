/*
 * Serves the pages about people: the rider's own record, member cards, followers, suggestions, the
 * block list and preferences. The member asked about comes from the request's `uid`, while the
 * viewer comes from the call and may be missing in open handlers. Follows and blocks are sets of
 * uids, which are resolved by filtering the full member list, so results keep that list's order
 * and not the order in which people were added. Opening someone's card also leaves a trace in
 * their list of visitors.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { titlesOf } from '../world/community/certifications'
import { shelfOf } from '../world/community/columns/shelves'
import { cart } from '../world/community/mall/marks'
import { drafts } from '../world/community/drafts'
import { inboxOf } from '../world/community/inbox'
import { type Member, members, userRecord } from '../world/community/members'
import { hasMembership } from '../world/community/memberships'
import { ownRecord } from '../world/community/ownRecord'
import { ownProfile, profileOf } from '../world/community/profiles'
import { questionnaires } from '../world/community/questionnaires'
import { pictureAddress, viewOf } from '../world/community/records'
import { postsBy } from '../world/community/rights'

const requestedMember = ({ world, data }: Call): Member =>
  members(world).byId(data.uid) ?? refuse(400, '用户不存在')

/** A row of a list of people. */
export function personRecord(member: Member, call: Call) {
  // `userRecord` gets the viewer because parts of a row, such as whether the person is followed,
  // depend on who is looking. A member without `rztx` has an empty certification list.
  return {
    ...userRecord(member, call.origin, viewOf(call).viewer),
    fans: members(call.world).fansOf(member).length,
    admin: '',
    all_certification_entity_pc: member.rztx ? [{ rztx: member.rztx, name: member.rztx }] : [],
  }
}

/**
 * Cuts the page first, so that records, each with its own count of fans, are built only for the
 * rows sent.
 */
export const people = (call: Call, found: Member[]) =>
  rowsOfPage(found, call.data).map((member) => personRecord(member, call))

const followedBy = (call: Call) => {
  const { follows } = requestedMember(call)
  return members(call.world).all.filter(({ uid }) => follows.has(uid))
}

/**
 * Builds the handler for one switch. Only an `open` of 1 turns it on; any other value turns it
 * off.
 */
const setPreference = (name: 'wantsPopups' | 'wantsRecommendations') => (call: RiderCall) => {
  ownProfile(call)[name] = asNumber(call.data.open) === 1
  return '设置成功'
}

function cardRecord(call: Call) {
  const view = viewOf(call)
  const { viewer, world, origin } = view
  // Without a `uid` the card is the viewer's own, so a guest must name someone.
  const member = call.data.uid ? requestedMember(call) : (viewer ?? refuse(400, '请先登录'))
  const profile = profileOf(world, member)
  // Puts the viewer in front; the set drops the earlier visit, so each visitor is listed once,
  // latest first. Looking at one's own card leaves no trace.
  if (viewer && viewer !== member) profile.visitors = [...new Set([viewer, ...profile.visitors])]
  const certification = titlesOf(world, member).map((title) => ({ rztx: title, name: title }))
  const user = userRecord(member, origin, viewer)
  // The visitor count covers everyone in the list, while only the latest six are sent with it.
  // `is_me` compares member objects and is 0 for a guest.
  return {
    is_me: member === viewer ? 1 : 0,
    is_follow: user.is_follow,
    forum_count: postsBy(view, member.uid).length,
    my_picture: profile.photos.map(({ id, path }) => ({ id, path: pictureAddress(path, origin) })),
    visit_history: {
      count: profile.visitors.length,
      data: profile.visitors.slice(0, 6).map((visitor) => userRecord(visitor, origin)),
    },
    certification,
    user: {
      ...user,
      fans: members(world).fansOf(member).length,
      member_info: hasMembership(world, member.uid) ? { status: 1 } : [],
      user_background: pictureAddress(profile.background, origin),
    },
  }
}

export default answers({
  'POST /agapi/user/getUserInfo': ({ origin, rider, world }) => ({
    ...ownRecord(world, members(world).of(rider), origin),
    user_background: pictureAddress(ownProfile({ world, rider }).background, origin),
    draft_count: drafts(world).of(rider.userId).length + questionnaires(world).draftsOf(rider.userId).length,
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
    book_num: shelfOf(world, rider.userId).length,
  }),

  'POST /agapi/user/userCard': open(cardRecord),
  'POST /agapi/user/follow'(call) {
    const { viewer } = viewOf(call)
    const member = requestedMember(call)
    // Following oneself is turned down before the toggle, which would otherwise add the member to
    // their own follows and fans.
    if (!viewer || viewer === member) return refuse(400, '不能关注自己')
    // One request serves both ways: the result tells whether the viewer follows the member now. It
    // also goes to the inbox, so that the notice fits the new state.
    const isOn = members(call.world).toggleFollow(viewer, member)
    inboxOf(call.world, member).deliver('fans', { author: viewer }, isOn)
    return { info: isOn ? '关注成功' : '已取消关注' }
  },
  'POST /agapi/user/getMyFans': open((call) => ({
    list: people(call, members(call.world).fansOf(requestedMember(call))),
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
    const blocked = viewer && profileOf(call.world, viewer).blocked
    // Leaves out the viewer, those already followed and those blocked. A guest has none of these,
    // so everyone stays in. `filter` makes a new array, which the sort below may reorder freely.
    const others = members(call.world).all.filter(
      (member) => member !== viewer && !viewer?.follows.has(member.uid) && !blocked?.has(member.uid),
    )
    // Counts followers among the remaining candidates only, so the ranking can differ from the
    // number of fans shown in the row. The most followed come first.
    const fans = ({ uid }: Member) => others.filter(({ follows }) => follows.has(uid)).length
    return people(
      call,
      others.sort((one, other) => fans(other) - fans(one)),
    )
  }),
  'POST /agapi/user/blackList'(call) {
    const { uid } = requestedMember(call)
    const own = ownProfile(call).blocked
    // `delete` is true only if the uid was in the set, which makes this a toggle: a first request
    // blocks the member, a second one unblocks them.
    if (own.delete(uid)) return { info: '已移出黑名单' }
    own.add(uid)
    return { info: '已加入黑名单' }
  },
  'POST /agapi/user/getBlackList'(call) {
    const own = ownProfile(call).blocked
    return members(call.world)
      .all.filter(({ uid }) => own.has(uid))
      .map((member) => personRecord(member, call))
  },
  'POST /agapi/user/createChat': (call) => ({ to_uid_im: `im${requestedMember(call).uid}` }),
  'POST /agapi/user/setUserRecommendOpen': setPreference('wantsRecommendations'),
  'POST /agapi/user/setUserPopup': setPreference('wantsPopups'),
})

/**
 * The bare entries show each page as the logged-in rider sees it by default; the named ones change
 * the visitor, the query or the taps made after opening.
 */
export const examples: Examples = {
  'pages/user/index': [{}, { name: 'as a guest', guest: true }],
  'packageA/ucard/ucard': [
    {},
    { name: 'of another member', query: { id: 200002 } },
    { name: 'about', query: { id: 200002 }, taps: ['ucard.aboutThem'] },
  ],
  'packageA/ucenter-list/page-collect': [
    {},
    { name: 'goods', taps: ['favourites.goods', 'favourites.edit'] },
    { name: 'columns', taps: ['favourites.book', 'favourites.manage'] },
  ],
  'packageB/publish/edit-unit': { taps: ['kit.search'] },
}
