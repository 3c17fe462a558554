/*
 * Finds members by nickname, or by the school or employer named in their profiles. Group requests
 * all rebuild the groups through groupsOf, so a group's id from a search can be used to fetch its
 * details or members. Such an id means something only together with the same type.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { escapeHtml } from '../webPage'
import { DEPARTMENT, type Member, memberOf, members } from '../world/community/members'
import { companies, profileOf, schools } from '../world/community/profiles'
import { people, personRecord } from './members'

const matching = (keyword: unknown) => (member: Member) => member.nickname.includes(asText(keyword))

/** The schools or the employers that members have named in their profiles. */
function groupsOf({ world, data }: Call) {
  const kind = data.type === 'school' ? 'school' : 'company'
  // Ids come from the position in the full list, before any search narrows it, so they stay the
  // same for every keyword. Any type other than school means employers.
  return (kind === 'school' ? schools : companies).map((name, place) => ({
    id: place + 1,
    name,
    members: members(world).all.filter((member) => profileOf(world, member)[kind] === name),
  }))
}

export default answers({
  'POST /agapi/user/get_user_department': (call) => {
    const { id, keyword } = call.data
    // The top level shows just the department. A keyword or a nonzero id switches to members, and
    // the id itself does not narrow them.
    const isTop = !keyword && !Number(id)
    return {
      department: isTop ? [DEPARTMENT] : [],
      user: isTop ? [] : people(call, members(call.world).all.filter(matching(keyword))),
    }
  },
  'POST /agapi/user/get_assign_user_data'(call) {
    const viewer = memberOf(call)
    const isFound = matching(call.data.nickname)
    const found = members(call.world).all.filter((member) => member !== viewer && isFound(member))
    const rows = (isFollowed: boolean) =>
      found
        .filter(({ uid }) => viewer.follows.has(uid) === isFollowed)
        .map((member) => personRecord(member, call))
    // The first page already carries every match, split by whether the viewer follows them, so
    // later pages are empty.
    return Number(call.data.page) > 1 ? [] : [{ 我关注的: rows(true), 其他车友: rows(false) }]
  },
  'POST /agapi/user/get_com_site_enterprise': ({ origin }) => ({
    id: 1,
    name: '岚峰车友社区',
    logo: `${origin}/static/img/logo.png`,
  }),
  'POST /agapi/user/searchUserGroup'(call) {
    const keyword = asText(call.data.keyword)
    const found = groupsOf(call).filter(({ name }) => name.includes(keyword))
    // The name is split at the raw keyword and each piece is escaped afterwards, so the em
    // elements are the only markup added. Escaping first could let a keyword match inside an
    // escaped character.
    const list = rowsOfPage(found, call.data).map(({ id, name, members }) => ({
      id,
      name: name
        .split(keyword)
        .map(escapeHtml)
        .join(`<em>${escapeHtml(keyword)}</em>`),
      user_num: members.length,
    }))
    return { list }
  },
  'POST /agapi/user/getCompany': (call) => {
    const { id, name, members } =
      groupsOf(call).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '单位不存在')
    return { id, name, user_num: members.length }
  },
  'POST /agapi/user/getUserByGroup'(call) {
    // An unknown group gives an empty list here, whereas getCompany refuses it.
    const group = groupsOf(call).find(({ id }) => id === Number(call.data.groupId))
    const list = rowsOfPage(group?.members ?? [], call.data).map((member) => ({
      ...personRecord(member, call),
      // This list knows less about them than others do.
      avatar_128: undefined,
      fans: undefined,
      all_certification_entity_pc: member.rztx ? [{ name: member.rztx }] : [],
    }))
    return { list }
  },
  'POST /agapi/user/searchMember': open((call) =>
    people(call, members(call.world).all.filter(matching(call.data.keyword))),
  ),
})

export const examples: Examples = {
  'packageB/publish/people-scope': { query: { id: 1, type: 0, title: companies[0] ?? '' } },
}
