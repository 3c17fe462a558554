import { asFlag, asList, asRecords, asText, type DataRecord, isRecord } from '@/kit/data'
import { flag, number, readAll, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { type Id, only, type Switch } from './arguments'
import { renewComments } from './comments'
import { ordered, renewActivity } from './event'
import { placedOrder } from './placedOrders'
import { readComment } from './records/comment'
import { readEvent } from './records/event'

// Activities: finding them, enrolling, and checking who comes.

export interface EventCategory {
  id: string
  name: string
  child: EventCategory[]
}

const readCategory = ({ id, name, child }: DataRecord): EventCategory => ({
  id: asText(id),
  name: siteWord(name),
  child: asRecords(child).map(readCategory),
})

export const getEventCateList = () => http.post('/agapi/event/get_cate_list').then(rowsOf(readCategory))

export interface EventQuery {
  cate_id?: Id
  /** "pay", "free" or "". */
  price?: string
  /** "time", "view", "enroll" or "". */
  order_type?: string
  page?: number
  limit?: number
  search?: string
  /** "0" online, "1" on site, "-1" both. */
  type?: string
}

// prettier-ignore
const queryFields = ['cate_id', 'price', 'order_type', 'page', 'limit', 'search', 'type'] as const

export const getEventList = (query: EventQuery) =>
  http
    .post('/agapi/event/get_event_list', only(query, queryFields, { page: 1, limit: 20 }))
    .then(rowsOf(readEvent))

/** Rejects when the activity was cancelled. */
export const checkEvent = (id: Id) => http.post('/agapi/event/check_event', { id }).then(infoOf)

export interface MyEventQuery {
  page: number
  limit: number
  type: 'enroll' | 'collect' | 'my_event'
}

export const myEvent = ({ page, limit, type }: MyEventQuery) =>
  http.post('/agapi/event/my_event', { page, limit, type }).then(rowsOf(readEvent))

export const activityThreadReply = (query: { type: number; page: number; event_id: Id }) =>
  http
    .post('/agapi/event/threadReply', { type: query.type, page: query.page, event_id: query.event_id })
    .then(pageOf(readComment))

export interface EventCommentPayload {
  event_id: Id
  content: string
  to_reply_id?: Id
  to_reply_uid?: Id
  is_at?: Switch
  at_user?: string
  at_department?: string
  image?: string
}

// prettier-ignore
const commentFields = [
  'event_id', 'to_reply_id', 'to_reply_uid', 'content', 'is_at', 'at_user', 'at_department', 'image',
] as const

export const activityPostAdd = (comment: EventCommentPayload) =>
  http
    .change('/agapi/event/postAdd', only(comment, commentFields, {}), 'once')
    .then(infoOf)
    .finally(() => renewComments(comment))

/** Options come as records or as plain names. */
const options = (value: unknown) =>
  asList(value).map((entry) =>
    readAll({ name: text, checked: flag }, isRecord(entry) ? entry : { name: entry }),
  )

const readForm = record({
  event: readEvent,
  formList: records({
    name: siteWord,
    form_type: text,
    /** The key of the answer. */
    field: text,
    input_tips: siteWord,
    /** Undefined where the form doesn't say. */
    is_required: (value: unknown) => (value === undefined || value === null ? undefined : flag(value)),
    /** The options of "select" and "checkbox". */
    list: options,
  }),
  /** The offer to pay a part of the fee with points. There is none without a `score_name`. */
  deduction: record({
    score_name: siteWord,
    is_allow: flag,
    can_integral: text,
    can_money: number,
    deduction_ratio: text,
    max_money: text,
    hint_text: siteWord,
  }),
})
export type EnrollForm = ReturnType<typeof readForm>
export type ActivityApplyField = EnrollForm['formList'][number]
export type ActivityDeduction = EnrollForm['deduction']

export const getEnrollForm = (event_id: Id) =>
  http.post('/agapi/event/get_enroll_form', { event_id }).then(dataOf(readForm))

interface Enrolment {
  event_id: Id
  answers: Record<string, string>
  isDeduction: boolean
  /** The fee that the page has shown, and the points in it. Refused if they have changed. */
  payPrice: Id
  payPoints: Id
}

/** Resolves with the order to pay. Without an `orderId` the member is enrolled already. */
export function enroll({ answers, isDeduction, ...enrolment }: Enrolment) {
  ordered.add(String(enrolment.event_id))
  return http
    .change(
      '/agapi/event/enroll',
      { ...enrolment, datum: JSON.stringify(answers), is_deduction: Number(isDeduction) },
      'once',
    )
    .then(placedOrder(record({ orderId: text, money: text })))
    .finally(() => void renewActivity(enrolment.event_id))
}

const answers = records({ name: siteWord, form_type: text, content: text })
export type ActivityAnswer = ReturnType<typeof answers>[number]

/** The member's answers on the enrolment form. */
export const getEnrollInfo = ({ event_id }: { event_id: Id }) =>
  http
    .post('/agapi/event/get_enroll_info', { event_id })
    .then(dataOf(record({ create_time: text, fields: answers })))

/** The member's check-in code. */
export const getCheckCode = (event_id: Id) =>
  http.post('/agapi/event/get_check_code', { event_id }).then(dataOf(record({ code: text, is_check: flag })))

const readCheck = (data: DataRecord) => ({
  event: readEvent(data.event),
  check_user: record({ nickname: text })(data.check_user),
  user: record({ avatar: text, nickname: text, add_time: text })(data.user),
  datum: answers(data.datum),
})

/** Looks up the holder of a check-in code without checking them in. */
export const checkCode = (code: string) =>
  http.post('/agapi/event/check_code', { code }).then(dataOf(readCheck))

export const sureCheckCode = (code: string) =>
  http.change('/agapi/event/sure_check_code', { code }, 'once').then(infoOf)

/** Whether the check-in code belongs to this community. */
export const inspectCode = (code: string) => http.post('/agapi/event/inspect_code', { code }).then(infoOf)

/** Whether the member organises activities. */
export const isMyCheck = () =>
  http.post('/agapi/event/is_my_check').then(dataOf(({ is_show }) => asFlag(is_show)))

interface CheckQuery {
  page: number
  limit: number
  /** 1 check-in is open, 2 ended. */
  status: number
}

/** The activities at which the member checks people in. */
export const myCheck = ({ page, limit, status }: CheckQuery) =>
  http.post('/agapi/event/my_check', { page, limit, status }).then(rowsOf(readEvent))

/** The members who have checked in: at one activity, or without `event_id` at all of that status. */
export const getCheckList = ({ event_id, page, limit, status }: CheckQuery & { event_id?: Id }) =>
  http
    .post('/agapi/event/get_check_list', { event_id, page, limit, status })
    .then(
      rowsOf(record({ id: text, code: text, title: text, user: text, check_user: text, check_time: text })),
    )

/** @public */
export const getCheckNum = ({ event_id }: { event_id: Id }) =>
  http
    .post('/agapi/event/get_check_num', { event_id })
    .then(dataOf(record({ enroll_reality_count: number, check_count: number })))
