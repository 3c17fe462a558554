import { asList, asRecords, type DataRecord } from '@/kit/data'
import { flag, number, readGiven, record, type RecordOf, records, text, unlessZero } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { count, id, type Owned, owned } from './kinds'
import { authorFields } from './member'

/** A way to pay: money or tokens, points, or both. */
export const planFields = {
  is_cash: flag,
  is_jifen: flag,
  /** 2: the price is in tokens. */
  cash_type: number,
  amount: text,
  member_price: text,
  jifen_num: text,
  jifen_name: siteWord,
}
export type PricePlanItem = RecordOf<typeof planFields>

export const eventFields = {
  id: text,
  title: text,
  cover: text,
  /** 0 online, 1 on site. */
  type: number,
  summary: text,
  /** HTML. */
  content: text,
  create_time: text,
  start_time: text,
  end_time: text,
  enroll_start_time: text,
  enroll_end_time: text,
  enroll_start_time_show: siteWord,
  enroll_end_time_show: siteWord,
  /** Whether enrolling has opened yet, and whether it has closed. */
  is_start_enroll: unlessZero,
  is_end_enroll: flag,
  /** Days left to enrol. */
  enroll_deadline: number,
  /** The number of places; 0 means unlimited. */
  enroll_count: number,
  enroll_reality_count: count,
  enroll_condition: (value: unknown) => asList(value).map(siteWord),
  enroll_people: records({ uid: text, avatar: text, nickname: text }),
  is_enroll: flag,
  /** May enrol. */
  is_power: unlessZero,
  /** 0 free, 1 paid. */
  price_type: number,
  price_project: record({ item: (value: unknown) => asRecords(value).map(record(planFields)) }),
  price: text,
  score_type: siteWord,
  address: text,
  detailed_address: text,
  /** The organiser, and whether the viewer follows them. */
  uid: id,
  is_follow: flag,
  user: record(authorFields),
  is_collect: flag,
  collect: count,
  is_support: flag,
  support: count,
  reply: count,
  view: count,
  /** Enrolments that were verified on site. */
  check_count: count,
  /** The phase in words, such as "报名进行中". */
  status_value: siteWord,
  is_recommend: flag,
  is_new: flag,
}
export type ActivityEvent = RecordOf<typeof eventFields> & Owned
export const readEvent = owned(record(eventFields))
/** Only the fields that the back-end has sent. */
export const readSentFields = (data: DataRecord): Partial<ActivityEvent> => readGiven(eventFields, data)
