import { answers, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { ledger, toCents, toUnits } from '../world/community/ledger'
import { members, userRecord } from '../world/community/members'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import { postOf } from './posts'
import { tokensOf } from './wallet'

const scoreType = [{ id: 1, name: '积分', flag: 'score' }]

export default answers({
  'GET /agapi/answer/getUserScore': ({ world, rider }) => ({
    openScore: 1,
    openMoney: 1,
    scoreType,
    scoreInfo: { score: toUnits(ledger(world).of(rider.userId).balance('score')) },
    wallet: tokensOf(ledger(world).of(rider.userId)),
    isWalletOpen: 1,
  }),
  'POST /agapi/answer/getUserHaveScore': ({ world, rider, data }) => ({
    enough: ledger(world).of(rider.userId).balance('score') >= toCents(data.score) ? 1 : 0,
  }),
  'POST /agapi/answer/getUserScoreAnswer': () => ({
    scoreType,
    openScore: 1,
    openMoney: 0,
    selfWalletOpen: 1,
    acceptWalletOpen: 1,
  }),
  'POST /agapi/answer/setLook': (call) => {
    const post = postOf(call, 'tid')
    return post.author === viewOf(call).viewer ? { info: '设置成功' } : refuse(400, '没有权限')
  },
  'POST /agapi/answer/payLook': (call) => {
    postOf(call, 'tid')
    return { needPay: 0, orderId: '', title: '', money: 0, successTip: '已解锁全部回答' }
  },
  'POST /agapi/answer/acceptAnswer'(call) {
    const answer = posts(call.world).comment(call.data.answerId) ?? refuse(400, '回答不存在')
    if (answer.post.author !== viewOf(call).viewer) return refuse(400, '没有权限')
    answer.post.acceptedAnswer = answer.id
    return { info: '已采纳' }
  },
  'POST /agapi/answer/getInviteUser'(call) {
    const { viewer } = viewOf(call)
    const keyword = String(call.data.keyword ?? '')
    const found = members(call.world).all.filter(({ uid, nickname }) =>
      keyword ? nickname.includes(keyword) : viewer?.follows.has(uid),
    )
    return rowsOfPage(found, call.data).map((member) => userRecord(member, call.origin, viewer))
  },
  'POST /agapi/answer/inviteAnswer': () => '邀请已发送',
})
