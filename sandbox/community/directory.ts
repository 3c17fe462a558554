import { asText } from '@/kit/data'
import { answers, open } from '../frame'
import { type Member, members } from '../world/community/members'
import { people, personRecord } from './members'

const matching = (keyword: unknown) => (member: Member) => member.nickname.includes(asText(keyword))

/** The community has no real departments, so all members are in one. */
export default answers({
  'POST /agapi/user/get_user_department': (call) => {
    const { id, keyword } = call.data
    const isTop = !keyword && !Number(id)
    return {
      department: isTop ? [{ id: 1, name: '全部车友' }] : [],
      user: isTop ? [] : people(call, members(call.world).all.filter(matching(keyword))),
    }
  },
  'POST /agapi/user/get_assign_user_data'(call) {
    const { follows } = members(call.world).of(call.rider)
    const found = members(call.world).all.filter(matching(call.data.nickname))
    const rows = (isFollowed: boolean) =>
      found.filter(({ uid }) => follows.has(uid) === isFollowed).map((member) => personRecord(member, call))
    return Number(call.data.page) > 1 ? [] : [{ 我关注的: rows(true), 其他车友: rows(false) }]
  },
  'POST /agapi/user/get_com_site_enterprise': ({ origin }) => ({
    id: 1,
    name: '岚峰车友社区',
    logo: `${origin}/static/img/logo.png`,
  }),
  'POST /agapi/user/searchUserGroup': () => ({ list: [] }),
  'POST /agapi/user/getCompany': () => null,
  'POST /agapi/user/getUserByGroup': () => ({ list: [] }),
  'POST /agapi/user/searchMember': open((call) =>
    people(call, members(call.world).all.filter(matching(call.data.keyword))),
  ),
})
