import { flag, given, number, record, type RecordOf, records, text, words } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { count } from './kinds'

const logos = {
  logo: text,
  logo_src: text,
  logo_src_pc_35: text,
  logo_src_pc_46: text,
  logo_src_pc_68: text,
  logo_src_pc_98: text,
  logo_src_pc_130: text,
}

const boardFields = {
  id: text,
  name: text,
  title: text,
  /** The kinds of content that can be posted in it. */
  type: words,
  ...logos,
  post_count: count,
  follow_count: count,
  /** Joining costs something. */
  pay_forum_open: given,
  is_anonymous: flag,
}

const forumFields = {
  ...boardFields,
  summary: text,
  /** Its rules. */
  content: text,
  background: text,
  background_pc_1184_300: text,
  /** 2: visiting needs permission. */
  attribute: number,
  /** Can be opened on its own, without the rest of the community. */
  independent_forum: flag,
  is_member: flag,
  /** 1 limited in time, 2 permanent. */
  pay_forum_type: number,
  /** In words: "365天". */
  date_subscribed: siteWord,
}
/** A board in full, for its own pages. */
export type ForumRecord = RecordOf<typeof forumFields>
export const readForum = record(forumFields)

export const directoryFields = {
  ...boardFields,
  pc_logo_src: text,
  is_hot: flag,
  /** Whether the viewer has joined: directories send the first field, searches the second. */
  is_follow: flag,
  is_member: flag,
  child_list_three: records({ ...boardFields, is_follow: flag }),
}
/** A board in a list. */
export type ForumDirectoryEntry = RecordOf<typeof directoryFields>
export const readDirectoryEntry = record(directoryFields)

const groupFields = { id: text, name: siteWord, child_list: records(directoryFields) }
/** Boards under one heading. */
export type ForumClassEntry = RecordOf<typeof groupFields>
export const readForumGroup = record(groupFields)

const offerFields = {
  is_user: flag,
  is_no_pay: flag,
  /** 1 limited in time; anything else is permanent. */
  pay_forum_type: number,
  /** 1 money, 2 tokens, 3 points. */
  pay_forum_price_type: number,
  price: text,
  price_ios: text,
  /** "" for money. */
  integral_name: siteWord,
  period_of_validity: text,
  pay_forum_join_time: flag,
  pay_forum_join_time_begin: text,
  pay_forum_join_time_end: text,
}
/** On what terms the viewer may join a paid board. */
export type ForumJoinOffer = RecordOf<typeof offerFields>
export const readJoinOffer = record(offerFields)

const circleFields = {
  ...boardFields,
  /** The partition that it lies in. */
  pid: text,
  summary: text,
  content: text,
  background: text,
  property: text,
  /** 1 open, 2 in review, 3 refused. */
  status: number,
  /** 1 member, 2 has applied. */
  is_member: number,
}
/** A small board that a member has founded. */
export type CircleRecord = RecordOf<typeof circleFields>
export const readCircle = record(circleFields)
