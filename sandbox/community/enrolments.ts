/*
 * Handles activity enrolment from the form through payment to the check of the certificate on
 * site. enroll validates the answers and the price, then admits the member at once if the event
 * has no price, or creates an order whose payment admits them. Each enrolment is stored in the
 * event's enrolled map under the member's uid and carries a code. Verifiers look that code up in
 * one step and mark it as checked in another, and the lists and counts read the same enrolments.
 */
import { asFlag, asRecord, asText, parseJson } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { closesAt, type Enrolment, type Event, events, mayEnrol, opensAt } from '../world/community/events'
import { ledger, moneyText, toCents } from '../world/community/ledger'
import { type Member, memberOf, members, userRecord } from '../world/community/members'
import { orderType, requireShown } from '../world/community/orders'
import { eventRecord, viewOf } from '../world/community/records'
import { timeText } from '../world/time'
import { part, type World } from '../world/world'
import { eventOf, listed } from './events'

const POINTS_PER_YUAN = 10
const MAX_DEDUCTION_YUAN = 20
const TOURS = 12

/**
 * Only the fields name and mobile are required; enroll refuses a blank answer to these and accepts
 * one elsewhere.
 */
const question = (
  field: string,
  name: string,
  form_type: string,
  input_tips = '',
  options: string[] = [],
) => ({
  field,
  name,
  form_type,
  input_tips,
  is_required: field === 'name' || field === 'mobile',
  list: options.map((option) => ({ name: option })),
})

const shortForm = [
  question('name', '姓名', 'text', '请填写真实姓名'),
  question('mobile', '手机号', 'mobile', '领队用它联系你'),
]
const tourForm = [
  ...shortForm,
  question('years', '驾龄（年）', 'number'),
  question('size', '队服尺码', 'select', '', ['S', 'M', 'L', 'XL', 'XXL']),
  question('needs', '需要准备', 'checkbox', '', ['对讲机', '雨衣', '单人间']),
  question('region', '出发地', 'address'),
  question('arrival', '到达时间', 'datetime'),
  question('licence', '驾驶证照片', 'file', '只用于购买保险'),
  question('note', '想对领队说', 'textarea'),
]
const formOf = ({ category }: Event) => (category === TOURS ? tourForm : shortForm)

const codes = part((world) => world.random('certificates'))

type Application = Pick<Enrolment, 'member' | 'answers'> & { event: Event }

/**
 * The order of the checks decides which reason the rider sees. The opening and closing moments
 * themselves still allow enrolment. A places value of 0 means no limit; with 20 places, a size of
 * 19 passes and 20 is refused.
 */
function mustHaveRoom({ event, member }: Application, { now }: World): void {
  if (event.isCancelled) refuse(400, '该活动已取消')
  if (now < opensAt(event)) refuse(400, '报名未开始')
  if (now > closesAt(event)) refuse(400, '报名已截止')
  if (event.enrolled.has(member.uid)) refuse(400, '您已报名该活动')
  if (!mayEnrol(event, member)) refuse(400, '暂无报名权限')
  if (event.places && event.enrolled.size >= event.places) refuse(400, '名额已满')
}

/**
 * Setting the map entry would replace an earlier enrolment and its code, so mustHaveRoom has to
 * run first.
 */
function admit({ event, member, answers }: Application, world: World): void {
  event.enrolled.set(member.uid, { member, answers, code: codes(world).digits(10), time: world.now })
}

const fees = orderType<Application>({
  prefix: 'E',
  billType: 'activity',
  // Creating an order reserves no place, so the event may fill up, close or be cancelled before
  // payment. The checks therefore run again here, and the member is admitted only in onPaid.
  beforePay: ({ details }, world) => mustHaveRoom(details, world),
  onPaid: ({ details }, _, world) => admit(details, world),
  route: ({ details }) => `/packageC/activity/apply_info?id=${details.event.id}`,
})

/** Only a fee purely in money can be lowered with points. */
function deductionOf({ price, points, isInTokens }: Event, { world, rider }: RiderCall) {
  if (!price || points || isInTokens) return undefined
  const affordable = Math.floor(ledger(world).of(rider.userId).balance('score') / toCents(POINTS_PER_YUAN))
  // The deduction is in whole yuan and stops one yuan short of the price, so some money is left to
  // pay. A balance of 123 points affords 12 yuan: a price of 50 gets 12 off for 120 points, while
  // a price of 9 gets 8 off for 80.
  const yuan = Math.min(affordable, MAX_DEDUCTION_YUAN, price - 1)
  return {
    score_name: '积分',
    is_allow: Number(yuan > 0),
    can_integral: yuan * POINTS_PER_YUAN,
    can_money: yuan,
    deduction_ratio: POINTS_PER_YUAN,
    max_money: MAX_DEDUCTION_YUAN,
    hint_text: '积分不足，',
  }
}

function enroll(call: RiderCall) {
  const { world, data } = call
  const event = eventOf(call, 'event_id')
  const sent = asRecord(parseJson(asText(data.datum)))
  // The form drives the loop, so fields the request adds beyond it are dropped. Optional questions
  // left blank are stored as empty text, which answerRows later leaves out.
  const given = formOf(event).map(({ field, name, is_required }) => {
    const answer = asText(sent[field]).trim()
    return is_required && !answer ? refuse(400, `请填写${name}`) : [field, answer]
  })
  const application = { event, member: memberOf(call), answers: Object.fromEntries(given) }
  mustHaveRoom(application, world)
  const deduction = asFlag(data.is_deduction) ? deductionOf(event, call) : undefined
  const cents = toCents(event.price - (deduction?.can_money ?? 0))
  // With a deduction its points are charged, otherwise the event's own. The two never compete,
  // since deductionOf gives nothing for an event that has points.
  const points = toCents(deduction?.can_integral ?? event.points)
  // This runs before both ways of enrolling, so a refusal here leaves neither an enrolment nor an
  // order.
  requireShown(data, cents, points)
  if (!event.price) {
    admit(application, world)
    return { info: '报名成功' }
  }

  const { id } = fees.create(
    world,
    {
      uid: call.rider.userId,
      title: event.title,
      price: event.isInTokens ? { token: cents } : { money: cents },
      points: points ? { kind: 'score', cents: points } : undefined,
    },
    application,
  )
  return { orderId: id, money: moneyText(cents) }
}

function ownCertificate(call: RiderCall) {
  const event = eventOf(call, 'event_id')
  return { event, enrolment: event.enrolled.get(call.rider.userId) ?? refuse(400, '您还没有报名') }
}

const answerRows = (event: Event, { answers }: Enrolment) =>
  formOf(event)
    .map(({ field, name, form_type }) => ({ name, form_type, content: answers[field] }))
    .filter(({ content }) => content)

/**
 * The organiser counts as a verifier without being listed as one.
 */
const verifies = ({ organiser, verifiers }: Event, { uid }: Member) =>
  [organiser.uid, ...verifiers].includes(uid)

const certificatesOf = (event: Event) =>
  [...event.enrolled.values()].map((enrolment) => ({ event, enrolment }))

/** The certificate with the request's code. Only its activity's verifiers may look it up. */
function shownCertificate({ world, data, rider }: RiderCall) {
  // Searches the enrolments of every event, since the request carries just the code. The rider's
  // right to verify is tested only after a match, so an unknown code and a foreign event get
  // different refusals.
  const found =
    events(world)
      .flatMap(certificatesOf)
      .find(({ enrolment }) => enrolment.code === asText(data.code)) ?? refuse(400, '核销码无效')
  return verifies(found.event, members(world).of(rider)) ? found : refuse(400, '您不是该活动的核销员')
}

/** `status` 2 asks for the activities that have ended. */
const verifiedBy = ({ world, rider, data, now }: RiderCall) =>
  events(world).filter(
    (event) => verifies(event, members(world).of(rider)) && event.end < now === (Number(data.status) === 2),
  )

export default answers({
  'POST /agapi/event/get_enroll_form'(call) {
    const event = eventOf(call, 'event_id')
    return {
      event: eventRecord(event, viewOf(call)),
      formList: formOf(event),
      deduction: deductionOf(event, call),
    }
  },
  'POST /agapi/event/enroll': enroll,
  'POST /agapi/event/get_enroll_info'(call) {
    const { event, enrolment } = ownCertificate(call)
    return { create_time: timeText(enrolment.time), fields: answerRows(event, enrolment) }
  },
  'POST /agapi/event/get_check_code'(call) {
    const { enrolment } = ownCertificate(call)
    return { code: enrolment.code, is_check: enrolment.check ? 1 : 0 }
  },

  'POST /agapi/event/inspect_code'(call) {
    // Only looks the certificate up; the enrolment is marked as checked in sure_check_code.
    shownCertificate(call)
    return { info: '核销码有效' }
  },
  'POST /agapi/event/check_code'(call) {
    const { event, enrolment } = shownCertificate(call)
    return {
      event: eventRecord(event, viewOf(call)),
      check_user: { nickname: enrolment.check?.by.nickname ?? call.rider.nickName },
      user: { ...userRecord(enrolment.member, call.origin), add_time: timeText(enrolment.time) },
      datum: answerRows(event, enrolment),
    }
  },
  'POST /agapi/event/sure_check_code'(call) {
    const { event, enrolment } = shownCertificate(call)
    // A certificate can be checked once, and until the event's end. Nothing here requires the
    // event to have begun.
    if (enrolment.check) refuse(400, '该凭证已核销')
    if (call.now > event.end) refuse(400, '活动已结束')
    enrolment.check = { by: memberOf(call), time: call.now }
    return { info: '核销成功' }
  },
  'POST /agapi/event/my_check': (call) => listed(call, verifiedBy(call)),
  'POST /agapi/event/get_check_list'(call) {
    // verifiedBy compares two booleans: whether the event has ended and whether status is 2. Any
    // other status therefore selects the events still to end. Unchecked enrolments fall out in the
    // last flatMap, which returns an empty array for them.
    const checked = verifiedBy(call)
      .filter(({ id }) => !call.data.event_id || id === Number(call.data.event_id))
      .flatMap(certificatesOf)
      .flatMap(({ event, enrolment: { code, member, check } }) =>
        check
          ? [
              {
                id: code,
                code,
                title: event.title,
                user: member.nickname,
                check_user: check.by.nickname,
                check_time: timeText(check.time),
              },
            ]
          : [],
      )
    // The times are compared as text, so newest first holds only while timeText puts larger units
    // before smaller ones at fixed widths.
    return rowsOfPage(
      checked.toSorted((one, other) => other.check_time.localeCompare(one.check_time)),
      call.data,
    )
  },
  'POST /agapi/event/get_check_num'(call) {
    const { enroll_reality_count, check_count } = eventRecord(eventOf(call, 'event_id'), viewOf(call))
    return { enroll_reality_count, check_count }
  },
})

/**
 * Takes the first enrolment of any event in the scene's world, because codes are drawn at random
 * and can't be written into the example.
 */
const sampleCode = ({ world }: Scene) => ({
  code: events(world).flatMap(certificatesOf)[0]?.enrolment.code ?? '',
})

export const examples: Examples = {
  'packageC/activity/apply': { query: { id: 32 } },
  'packageC/activity/apply_info': { query: { id: 33 } },
  'packageC/activity/apply_certificate': { query: { id: 33 } },
  'packageC/activity/verification_sure': { query: sampleCode },
  'packageC/activity/verification_info': { query: sampleCode },
  'packageC/activity/verification_list': { query: { id: 37, status: 2 } },
}
