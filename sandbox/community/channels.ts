/*
 * Serves the channel list in the rider's own order, saves that order, and lets moderators push a
 * post into a channel. Arrangements and pushes are kept per world, while the channels themselves
 * are a shared fixed table. The list of ordinary channels decides both what is offered for a push
 * and what is accepted.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse } from '../frame'
import { arrangements, channels, pushes, tabsOf } from '../world/community/channels'
import { bit, pictureAddress, viewOf } from '../world/community/records'
import { moderates } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import { MINUTE } from '../world/time'
import { postOf } from './posts'

/** Channels with lower ids are built into the home page. */
const FIRST_ORDINARY_ID = 10
const ordinary = channels.filter(
  ({ id, sign }) => id >= FIRST_ORDINARY_ID && !['shipin', 'weixinzhibo'].includes(sign),
)

export default answers({
  'POST /agapi/Channel/showChannelList': open((call) => {
    const tabs = tabsOf(call.world, viewOf(call).viewer)
    // A Set keeps first insertions, so the viewer's tabs lead in their order and the remaining
    // channels follow. Tabs 3, 1 with channels 1, 2, 3 give 3, 1, 2.
    return [...new Set([...tabs, ...channels])].map((channel) => ({
      id: channel.id,
      sign: channel.sign,
      title: channel.title,
      summary: channel.from.join('、'),
      image: pictureAddress(`scene-${channel.scene}-${channel.id + 20}`, call.origin),
      is_fixed: bit(channel.isFixed),
    }))
  }),
  'POST /agapi/Channel/saveChannelList'({ world, data, rider }) {
    // One unknown id refuses the whole request before anything is stored.
    const chosen = asText(data.ids)
      .split(',')
      .map((sent) => channels.find(({ id }) => id === Number(sent)) ?? refuse(400, '频道不存在'))
    // Fixed channels go first even if the client left them out, and duplicates fall away: fixed 1,
    // 2 with chosen 5, 2 saves 1, 2, 5.
    arrangements(world).set(rider.userId, [
      ...new Set([...channels.filter(({ isFixed }) => isFixed), ...chosen]),
    ])
    return { info: '保存成功' }
  },
  'POST /agapi/Channel/canRecommendList': () =>
    ordinary.map(({ id, title, hasReview }) => ({
      id,
      title,
      is_admin: 0,
      post_audit: bit(hasReview),
      post_intor:
        '原创、有图、路况真实的内容更容易通过。\n长篇游记请发到 ridingstoriesandphotographs@community.example.com',
    })),
  'POST /agapi/Channel/doRecommend'(call) {
    const channel =
      ordinary.find(({ id }) => id === Number(call.data.channel_id)) ?? refuse(400, '频道不存在')
    const post = postOf(call, 'thread_id')
    if (!moderates(viewOf(call).viewer, post.board)) return refuse(400, '没有权限')
    if (pushes(call.world).some((push) => push.channel === channel && push.post === post)) {
      return refuse(400, '该内容已推送到此频道')
    }
    // A channel with review gets a show time one minute ahead; the others get the current time.
    pushes(call.world).unshift({ channel, post, shownAt: call.now + (channel.hasReview ? MINUTE : 0) })
    return { info: '操作成功' }
  },
})

export const examples: Examples = {
  'packageA/channel/index': [{}, { name: 'editing', taps: ['channels.edit'] }],
  'packageA/channel/detail': [{ query: { id: 12 } }, { name: 'two columns', query: { id: 14 } }],
  'packageA/channel/recommend': { query: { id: SAMPLE.article } },
}
