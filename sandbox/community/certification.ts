/*
 * Offers certification kinds, shows a rider which conditions are met, and takes applications. The
 * kinds table drives it all: the list, detail and form routes are projections of it, and applying
 * checks the sent values against the same conditions and fields. Applications live in the world
 * and are tied to a kind by its name, which is how a later call finds the status. The situations
 * then settle whatever is still waiting.
 */
import { asNumber, asRecord, asText, parseJson } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall, type Situations } from '../frame'
import { applications, applicationsOf, decide } from '../world/community/certifications'
import { memberOf, members } from '../world/community/members'
import { posts } from '../world/community/posts'

/**
 * A condition is tested afresh on each call, so it can be met on one visit and not on the next.
 * One without a value is reported to the client with 0.
 */
interface Condition {
  name: string
  desc: string
  value?: number
  isMet(call: RiderCall): boolean
}

/**
 * The id is both the key of the sent value and the key it is stored under. The required flag is
 * enforced when applying, and options are sent as an empty list when left out.
 */
type Field = [id: string, label: string, kind: string, required: boolean, options?: string[]]

interface Kind {
  id: number
  name: string
  desc: string
  icon: string
  conditions: Condition[]
  privileges: [icon: string, name: string, desc: string][]
  fields: Field[]
}

const hasProfile: Condition = { name: 'rztj1', desc: '完善个人资料', isMet: (call) => memberOf(call).sex > 0 }
const hasPhone: Condition = {
  name: 'rztj2',
  desc: '绑定手机号',
  isMet: ({ rider }) => rider.telephone !== '',
}
const hasEmail: Condition = { name: 'rztj7', desc: '绑定邮箱', isMet: ({ rider }) => rider.email !== '' }
const hasPosts = (value: number): Condition => ({
  name: 'rztj4',
  desc: '发布内容数≥',
  value,
  // Authors are compared as objects, not by uid. The bound is inclusive: with a value of 50, a
  // rider with 50 posts passes and one with 49 does not.
  isMet: (call) => posts(call.world).all.filter(({ author }) => author === memberOf(call)).length >= value,
})

const badge: Kind['privileges'][number] = ['sports-medal', '专属标识', '昵称旁显示认证称号']

const kinds: Kind[] = [
  {
    id: 1,
    name: '认证车主',
    desc: '上传行驶证，点亮车主标识',
    icon: 'motorcycle',
    conditions: [hasProfile, hasPhone],
    privileges: [badge, ['admission-tickets', '活动优先', '车主活动提前一天报名']],
    fields: [
      ['name', '真实姓名', 'text', true],
      ['model', '车型', 'option', true, ['追风 500', '追风 250', '远行 800', '其他']],
      ['bought', '购车日期', 'date', false],
      ['licence', '行驶证照片', 'images', true],
    ],
  },
  {
    id: 2,
    name: '认证领队',
    desc: '带过队、熟悉路线的资深骑士',
    icon: 'world-map',
    conditions: [hasPhone, hasEmail, hasPosts(50)],
    privileges: [badge, ['megaphone', '发起活动', '发布并管理骑行活动']],
    fields: [
      ['phone', '联系电话', 'phone', true],
      ['region', '常驻地区', 'region', true],
      ['record', '带队经历', 'textarea', true],
      ['interview', '方便沟通的时间', 'datetime', false],
    ],
  },
  {
    id: 3,
    name: '安全骑士',
    desc: '承诺佩戴护具，文明骑行',
    icon: 'shield',
    conditions: [],
    privileges: [],
    fields: [],
  },
]

/**
 * Ids are places counted from 1, and the single-question route looks up index id - 1. Id 2 gives
 * the second entry, while id 0 or 4 finds nothing and is refused.
 */
const questions = [
  ['认证需要多久？', '资料提交后，工作人员会在三个工作日内完成审核。'],
  ['认证收费吗？', '所有认证都是免费的，请勿相信任何代办。'],
  ['没有通过怎么办？', '请确认照片清晰、信息一致，修改后可以重新申请。'],
].map(([title, text], place) => ({ id: place + 1, title, desc: `<p>${text}</p>` }))

const kindOf = ({ data }: Call): Kind =>
  kinds.find(({ id }) => id === asNumber(data.id)) ?? refuse(400, '认证类型不存在')
const picture = ({ origin }: Call, emoji: string) => `${origin}/sandbox/pictures/portrait-${emoji}.svg`

/**
 * Gives null both for a visitor without a rider, which the open list route allows, and for a rider
 * with no application of this kind. The match is on the title, so renaming a kind would detach the
 * applications already stored under its old name.
 */
function statusOf({ world, rider }: Call, { name }: Kind): number | null {
  const own = rider ? applicationsOf(world, members(world).of(rider)) : []
  return own.find(({ title }) => title === name)?.status ?? null
}

export default answers({
  'POST /commonapi/Certification/is_certification': open(() => ({ is_certification: '1' })),
  'GET /commonapi/Certification/cate_list': open((call) =>
    kinds.map((kind) => ({
      id: kind.id,
      name: kind.name,
      desc: kind.desc,
      image_150: picture(call, kind.icon),
      status: statusOf(call, kind),
    })),
  ),
  'GET /commonapi/Certification/faq_list': open(() => questions),
  'GET /commonapi/Certification/faq': open(
    ({ data }) => questions[asNumber(data.id) - 1] ?? refuse(400, '内容不存在'),
  ),
  'GET /commonapi/Certification/cate'(call) {
    const kind = kindOf(call)
    return {
      name: kind.name,
      status: statusOf(call, kind),
      satisfy_status: kind.conditions.every((condition) => condition.isMet(call)),
      cateconditions: kind.conditions.map((condition, place) => ({
        id: place + 1,
        condition_value: condition.value ?? 0,
        condition: { name: condition.name, desc: condition.desc, satisfy: { status: condition.isMet(call) } },
      })),
      cateprivileges: kind.privileges.map(([icon, name, desc], place) => ({
        id: place + 1,
        privilege: { icon: picture(call, icon), name, desc },
      })),
    }
  },
  'GET /commonapi/Certification/form': (call) =>
    kindOf(call).fields.map(([id, label, kind, required, options = []]) => ({
      id,
      label,
      kind,
      required,
      options,
    })),
  'POST /commonapi/Certification/apply'(call) {
    const kind = kindOf(call)
    const sent = asRecord(parseJson(asText(call.data.values)))
    // No application (null) is treated like status -1, and both may apply. Any other status
    // blocks, including 0, which a new application gets and which decideAll takes as waiting.
    if ((statusOf(call, kind) ?? -1) !== -1) refuse(400, '您已提交过申请')
    // The conditions are tested again here, because the detail route only reports them. A kind
    // with an empty list, such as id 3, passes at once, since every is true for an empty array.
    if (!kind.conditions.every((condition) => condition.isMet(call))) refuse(400, '您还未满足申请条件')
    if (kind.fields.some(([id, , , required]) => required && !sent[id])) refuse(400, '请填写完整的资料')
    // Only the ids in the form are copied, so extra keys sent by the client are not stored.
    const values = Object.fromEntries(kind.fields.map(([id]) => [id, asText(sent[id])]))
    applications(call.world).unshift({
      member: memberOf(call),
      kindId: kind.id,
      title: kind.name,
      values,
      time: call.now,
      status: 0,
    })
    return { info: '我们会在三个工作日内完成审核' }
  },
})

/**
 * Touches only applications with status 0, so those already decided keep their outcome.
 */
const decideAll =
  (isApproved: boolean): Situations[string] =>
  (world) => {
    for (const application of applications(world))
      if (application.status === 0) decide(world, application, isApproved)
  }

export const situations: Situations = {
  'certifications approved': decideAll(true),
  'certifications refused': decideAll(false),
}

/**
 * The second detail example shows an unmet condition because kind 2 asks for 50 posts, among other
 * things.
 */
export const examples: Examples = {
  'packageC/renzheng/detail': [{ query: { id: 1 } }, { name: 'a condition unmet', query: { id: 2 } }],
  'packageC/renzheng/form': [
    { query: { id: 1 }, from: 'packageC/renzheng/detail', taps: ['certification.apply'] },
    { name: 'other fields', query: { id: 2 } },
  ],
  'packageC/renzheng/qsDetail': { query: { id: 1 } },
}
