/*
 * Reports whom the rider has invited, the points that come from it, and the posters for inviting
 * others. The counts and points are derived from `invitedBy` on each call.
 */
import { answers, open } from '../frame'
import { rowsOfPage } from '../paging'
import { INVITATION_POINTS, invitedBy } from '../world/community/invitations'
import { dateText } from '../world/time'

/** [scene, slogan] */
const POSTERS = {
  invite: [
    ['dawn', '好路，要和懂的人一起骑'],
    ['coast', '下一个周末，海边见'],
    ['snow', '走多远，都有人同行'],
  ],
  promotion: [
    ['ridge', '车友实测过的好装备'],
    ['dusk', '装好行李，就出发'],
    ['grassland', '把好东西分享给同路人'],
  ],
}

/**
 * A poster's picture is named after its scene and its place in the list: `dawn` is first, so it
 * gets id 1 and `scene-dawn-60`. Any type but 'promotion' gets the invite set.
 */
export default answers({
  'POST /agapi/user/inviteRecord'({ world, rider, data, origin }) {
    const invited = invitedBy(world, rider.userId)
    const rows = rowsOfPage(invited, data).map(({ member: { uid, nickname, avatar }, time }) => ({
      uid,
      nickname,
      avatar: new URL(avatar, origin).href,
      create_time: dateText(time),
    }))
    // `count` covers everyone invited, while `data` holds just the requested page.
    return { count: invited.length, data: rows }
  },
  'POST /agapi/user/getInviteReward'({ world, rider }) {
    const count = invitedBy(world, rider.userId).length
    return { count, score: count * INVITATION_POINTS }
  },
  'POST /agapi/user/getInviteSetting': open(() => ({
    notice: `每邀请 1 位车友，立得 ${INVITATION_POINTS} 积分`,
    rule:
      `<p>1. 好友扫描你的海报，或填写你的邀请码加入社区，你获得 ${INVITATION_POINTS} 积分。</p>` +
      '<p>2. 每位好友只计一次，邀请人数不设上限。</p><p>3. 积分立即到账，可在积分商城兑换好物。</p>',
  })),
  'POST /agapi/user/shareHaiBao': open(({ data, origin }) => ({
    list: POSTERS[data.type === 'promotion' ? 'promotion' : 'invite'].map(([scene, slogan], place) => ({
      id: place + 1,
      image: `${origin}/sandbox/pictures/scene-${scene}-${place + 60}.svg`,
      slogan,
    })),
  })),
})
