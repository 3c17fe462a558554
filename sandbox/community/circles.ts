import { asNumber, asText } from '@/kit/data'
import { answers, open, refuse, reply, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { members, userRecord } from '../world/community/members'
import { viewOf } from '../world/community/records'
import { part } from '../world/world'

interface Circle {
  id: number
  owner: string
  fields: Record<
    'name' | 'title' | 'pid' | 'summary' | 'logo' | 'background' | 'content' | 'property',
    string
  >
  members: Set<string>
  code: string
}

const FIRST_CIRCLE_ID = 901
const fields = ['name', 'title', 'pid', 'summary', 'logo', 'background', 'content', 'property'] as const

const circles = part((): Circle[] => [
  {
    id: FIRST_CIRCLE_ID,
    owner: '100201',
    fields: {
      name: '城北早餐局',
      title: '七点的豆浆，八点的山',
      pid: '1',
      summary: '住在城北的骑手，每周六早上见。',
      logo: '/sandbox/pictures/scene-still:steaming-bowl-901.svg',
      background: '/sandbox/pictures/scene-dawn-901.svg',
      content: '准时，守序，吃完再走。',
      property: '0',
    },
    members: new Set(['100200', '100201', '200002']),
    code: 'north01',
  },
])

const said = (text: string, data: unknown = null) => reply({ code: 200, msg: text, data })

function circleOf({ world, data }: RiderCall): Circle {
  return circles(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '圈子不存在')
}

function record({ id, fields: { logo, background, ...texts }, members: joined }: Circle, call: RiderCall) {
  const picture = logo && new URL(logo, call.origin).href
  return {
    ...texts,
    id,
    status: 1,
    is_member: joined.has(call.rider.userId) ? 1 : 0,
    logo: picture,
    logo_src_pc_46: picture,
    logo_src_pc_68: picture,
    logo_src_pc_98: picture,
    background: background && new URL(background, call.origin).href,
  }
}

export default answers({
  'POST /agapi/com/createUpdateCircle'(call) {
    const { world, data, rider } = call
    const sent = Object.fromEntries(fields.map((name) => [name, asText(data[name])])) as Circle['fields']
    if (!sent.name) return refuse(400, '请输入圈子名称')
    if (data.id) Object.assign(circleOf(call).fields, sent)
    else {
      const id = FIRST_CIRCLE_ID + circles(world).length
      circles(world).push({
        id,
        owner: rider.userId,
        fields: sent,
        members: new Set([rider.userId]),
        code: `ring${id}`,
      })
    }
    return said(data.id ? '保存成功' : '创建成功')
  },
  'GET /agapi/com/myCircles': (call) => {
    const own = circles(call.world).filter(({ members: joined }) => joined.has(call.rider.userId))
    return rowsOfPage(own, call.data).map((circle) => record(circle, call))
  },
  'GET /agapi/com/getCircleById': (call) => record(circleOf(call), call),
  'POST /agapi/com/abandonCircle'(call) {
    const circle = circleOf(call)
    if (circle.owner !== call.rider.userId) return refuse(400, '只有圈主可以放弃圈子')
    circles(call.world).splice(circles(call.world).indexOf(circle), 1)
    return '已放弃该圈子'
  },
  'GET /agapi/com/get_invite_users'(call) {
    const joined = circles(call.world).find(({ id }) => id === Number(call.data.fid))?.members
    const found = members(call.world).all.filter(
      ({ uid, nickname }) => !joined?.has(uid) && nickname.includes(asText(call.data.keyword)),
    )
    const { viewer } = viewOf(call)
    return rowsOfPage(found, call.data).map((member) => ({
      ...userRecord(member, call.origin, viewer),
      fans: members(call.world).fansOf(member).length,
    }))
  },
  'POST /agapi/com/inviteCircleMember': () => said('邀请已发送'),
  'GET /agapi/com/getInviteUrl'(call) {
    const circle = circleOf(call)
    if (asNumber(call.data.refresh)) circle.code = `ring${call.now % 1_000_000}`
    return {
      url: { h5_url: `${call.origin}/hybrid/html/cmty/#/packageA/circle/invite?inviteCode=${circle.code}` },
    }
  },
  'GET /agapi/com/check_invite_url': open(({ world, data }) => {
    const circle = circles(world).find(({ code }) => code === data.code) ?? refuse(400, '邀请链接已失效')
    return { fid: circle.id, audit: 0 }
  }),
  'GET /agapi/com/activeInviteCode'({ world, data, rider }) {
    const circle = circles(world).find(({ code }) => code === data.code) ?? refuse(400, '邀请链接已失效')
    if (circle.members.has(rider.userId)) return '您已经是圈子成员'
    circle.members.add(rider.userId)
    return said('加入成功', { fid: circle.id })
  },
})
