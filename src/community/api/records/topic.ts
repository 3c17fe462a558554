import { flag, record, type RecordOf, text } from '@/kit/fields'
import { count } from './kinds'

const entryFields = {
  id: text,
  title: text,
  image: text,
  view_count: count,
  post_count: count,
  is_follow: flag,
}
/** A topic in a list. */
export type TopicListEntry = RecordOf<typeof entryFields>
export const readTopic = record(entryFields)

const topicFields = {
  ...entryFields,
  summary: text,
  follow_count: count,
  /** Who has started it. */
  nickname: text,
  real_name: text,
  is_show_dep: flag,
}
/** A topic in full, for its own page. */
export type TopicRecord = RecordOf<typeof topicFields>
export const readTopicDetail = record(topicFields)
