import { siteWord } from '@/community/core/siteWords'
import { asList, type DataRecord, isRecord } from '@/kit/data'
import {
  flag,
  number,
  readAll,
  readGiven,
  record,
  type RecordOf,
  records,
  text,
  texts,
  unlessZero,
} from '@/kit/fields'
import { eventFields } from './event'
import { columnFields, productFields } from './goods'
import { count, firstOfEach, id, owned, type Owned, pictures } from './kinds'
import { authorFields, nameFields } from './member'

/** `pay_type`: 0 money, 1 points, 2 tokens. */
export const paySet = record({
  pay_type: number,
  pay_amount: text,
  content_pay: flag,
  file_pay: flag,
  picture_pay: flag,
  /** What can be read before paying, in percent. */
  content_rate: number,
})
export type PaySet = ReturnType<typeof paySet>

/** Members and departments that are mentioned; "0" for none. */
export const mentions = records({ ...nameFields, id, dep_name: text })
export type AtEntry = ReturnType<typeof mentions>[number]

export const attachments = records({
  id: text,
  /** With its extension; some lists send `fileName` and `fileFormat` instead. */
  name: text,
  fileName: text,
  fileFormat: text,
  size: text,
  url: text,
})
export type PostAttachment = ReturnType<typeof attachments>[number]

const numbers = (value: unknown): number[] => asList(value).map(number)

/** The address comes as a text, or as a record that holds it. */
const address = (value: unknown): string => text(isRecord(value) ? (value.address ?? value.name) : value)

const award = record({ is_show: flag, award_type: siteWord, award_score: text })

/** What the editors need to open a post or a draft again. */
const editorFields = {
  class_id: id,
  class_name: siteWord,
  audio_id: id,
  send_message: flag,
  /** Who may read it: 0 everybody, 1 the author's fans, 2 the author, 3 the board's members. */
  look_jurisdiction: number,
  see_user: mentions,
  see_department: mentions,
  /** What a question's bounty is paid in: a type of points, or 10000 for tokens. */
  award_score_type: id,
  address_province: text,
  address_city: text,
  address_district: text,
}

/** The fields that lists, the post page and drafts have in common. */
const contentFields = {
  id: text,
  title: text,
  cover: text,
  /** "left_and_right" puts the cover beside the text. */
  cover_mode: text,
  image: pictures,
  audio_url: text,
  audio_time: number,
  file: attachments,
  address,
  topic: texts,
  /** The post's first topic. */
  oid: id,
  product_id: firstOfEach(productFields),
  column_id: firstOfEach(columnFields),
  at_user: mentions,
  at_department: mentions,
  at_attention_user: mentions,
  forum: record({ id, name: text, logo: text, logo_src_pc_98: text }),
  pay_set: paySet,
  /** True while comments are open, despite the name. Only a 0 closes them. */
  is_close_comment: unlessZero,
  is_support_reply_nameless: flag,
}

export const postFields = {
  ...contentFields,
  /** The id of the post's opening entry, which likes refer to. */
  post_id: id,
  /** 1 article or short post, 4 news, 6 video, 11 questionnaire, 12 question, 13 activity. */
  type: number,
  is_weibo: flag,
  fid: id,
  qid: id,

  user: record(authorFields),
  author_uid: id,
  /** "" unless it is anonymous. */
  nameless_id: id,
  /** The viewer may delete it; for an anonymous post, this marks the viewer as its author. */
  is_del_thread: flag,
  send_time: siteWord,
  create_time: siteWord,

  summary: text,
  high_light: flag,
  image_170_170: pictures,
  image_112_112: pictures,
  /** Pictures in a row of the list; 4 is none. */
  image_show_type: number,
  video_url: text,
  video_id: id,
  video_cover: text,
  video_cover_pu: text,
  /** Width and height. */
  video_cover_size: numbers,
  video_cover_pu_size: numbers,
  animated_cover: text,

  event: record(eventFields),
  question: record({
    uid: text,
    title: text,
    content: text,
    image: text,
    cover_mode: text,
    /** A date, or "无限制". */
    end_time_show: siteWord,
    end_time: text,
    /** 1 published, 0 in review, -1 and -3 deleted, -2 refused. */
    status: number,
    is_anonymous: flag,
    is_answer: flag,
    post_count: count,
    problem_count: count,
  }),
  answer: record({
    can_invite_answer: flag,
    can_set_look: flag,
    show_answer_input: flag,
    award,
  }),

  /** It has paid content that the viewer hasn't bought. */
  need_pay: flag,

  /** -1 is read-only, shown without its action bar and board; 2 is in review. */
  status: number,
  index_top: flag,
  personal_top: flag,
  detail_top: flag,
  is_top: flag,
  index_top_end_time: text,
  top_end_time: text,
  detail_top_end_time: text,
  is_recommend: flag,
  is_essence: flag,
  is_new: flag,
  is_support: flag,
  support_count: count,
  is_collect: flag,
  collect_count: count,
  reply_count: count,
  view_count: count,
}
/** A post in any list. */
export type PostListEntry = RecordOf<typeof postFields> & Owned
export const readPost = owned(record(postFields))

/** Whether the viewer's balance is enough; for tokens that depends on the platform. */
function enough(value: unknown) {
  const wallet = { isWalletOpen: flag, walletIosEnough: flag, walletOtherEnough: flag }
  return isRecord(value) ? readAll(wallet, value) : flag(value)
}

const lookFields = {
  need_pay: flag,
  /** 0 free, 1 tokens, 2 points. */
  pay_type: number,
  pay_type_name: siteWord,
  pay_score: text,
  enough,
}
/** Paying to see the answers of a question. */
export type PaidLookSetting = RecordOf<typeof lookFields>

const detailFields = {
  ...postFields,
  ...editorFields,
  /** HTML. */
  content: text,
  is_announce: flag,
  /** "HouTai" comes from the back office, "grab" from elsewhere, "PC" from the desktop site. */
  from: text,
  create_new_time: number,
  video_url_width: number,
  video_url_height: number,
  content_pay: flag,
  reward_open: flag,
  /** Those who have tipped. */
  reward_user: record({ count, avatar: texts }),
  is_follow: flag,

  /** Of a question: the viewer asked it. */
  is_me: flag,
  answer_num: count,
  accept_answer_id: id,
  /** The kind of points that onlookers pay, coded like the bounty's. 20000 means free, "" closed. */
  look_score_type: id,
  look_score: text,
  answer_user: record({ can_look: flag, can_answer: flag, look: record(lookFields) }),
}
/** A post in full, for its own page. */
export type PostDetail = RecordOf<typeof detailFields>
export const readPostDetail = record(detailFields)
/** Only the fields that the back-end has sent. */
export const readSentFields = (data: DataRecord): Partial<PostDetail> => readGiven(detailFields, data)

/** Drafts may name their goods only by id. */
const draftGoods = (value: unknown) =>
  firstOfEach(productFields)(
    asList(value).map((entry) => {
      const [first] = asList(entry)
      return first && !isRecord(first) ? { id: first } : entry
    }),
  )

const draftFields = {
  ...contentFields,
  ...editorFields,
  product_id: draftGoods,
  /** The list of drafts sends one address. */
  image: (value: unknown) => pictures(typeof value === 'string' ? [value] : value),
  type: number,
  is_weibo: flag,
  fid: id,
  /** "pc": it can only be edited on the desktop site. */
  from: text,
  /** HTML. */
  content: text,
  summary: text,
  create_time: siteWord,
  class_names: siteWord,
  video_id: id,
  video_url: text,
  video_cover: text,
  video_time: text,
  is_anonymity: flag,
  answer: record({ award }),
  reward_open: flag,
}
export type DraftRecord = RecordOf<typeof draftFields>
export const readDraft = record(draftFields)
