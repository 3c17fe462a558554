/*
 * Turns what an editor holds into the flat request that publishes it or saves it as a draft.
 * `payloadOf` merges the constants of the editor's kind, the fields common to all kinds, and the
 * parts worked out by the helpers for mentions, readers and the kind's own content. Lists become
 * ids joined by commas, and switches become numbers through `bit`. Dropping prices without content
 * and comparing two requests are separate steps, left to the caller.
 */
import { record } from '@/kit/fields'
import { systemInfo } from '@/kit/system'
import { bit } from '@/community/api/arguments'
import type { PublishPayload, QuestionPayload } from '@/community/api/publishing'
import type { Goods, SelectedForum } from '@/community/store'
import { paySetOf } from '../pay/model'
import { isWholeBoard } from '../people/model'
import { audienceIn } from '../settings/model'
import type { EditorKind } from './editorKinds'
import { type EditorForm, placeFields, storedTiles } from './form'

/** All that an editor holds. */
export interface Composition {
  form: EditorForm
  board: SelectedForum
  /**
   * Of the goods and columns, only the ids are sent.
   */
  goods: Goods[]
  columns: Goods[]
}

/**
 * An empty list gives "", which callers rely on as the sign for nothing chosen.
 */
const ids = (entries: { id: string | number }[]): string => entries.map(({ id }) => id).join()
const uids = (members: { uid: string }[]): string => members.map(({ uid }) => uid).join()

function mentionsOf({ atUserList, atDepartMentList }: EditorForm, kind: EditorKind, isOrganisation: boolean) {
  // Without mentions the request has none of these fields, rather than empty ones.
  if (!atUserList.length && !atDepartMentList.length) return {}
  const members = uids(atUserList)
  if (isOrganisation) return { is_at: bit(true), at_user: members, at_department: ids(atDepartMentList) }
  // The whole board has to stand alone here. A weibo that names members 2 and 3 sends them as
  // `at_attention_user: "2,3"`.
  return kind.name === 'weibo' && atUserList.every(isWholeBoard)
    ? { is_at: bit(true), at_user: members }
    : { is_attention_at: bit(true), at_attention_user: members }
}

function audienceOf(form: EditorForm, fid: string) {
  const { seeUserList, seeDepartMentList, messagePush } = form
  const [members, departments] = [uids(seeUserList), ids(seeDepartMentList)]
  // The choice depends on the board: 3, the board's members, becomes 0 if `fid` is empty. `is_see`
  // has to be worked out from this result and not from the form, or it would announce a limit that
  // no longer applies.
  const look_jurisdiction = audienceIn(fid, form.look_jurisdiction)
  return {
    look_jurisdiction,
    is_see: bit(members || departments || look_jurisdiction),
    see_user: members,
    see_department: departments,
    send_message: bit(messagePush),
    send_user: members,
    send_department: departments,
  }
}

/** The fields that only some kinds have. */
function ownFieldsOf(form: EditorForm, { name }: EditorKind): Partial<QuestionPayload> {
  const title = form.title.trim()
  // Pictures whose upload hasn't ended are left out, since they have no address at the back-end
  // yet.
  const pictures = storedTiles(form.imgList).map(({ filePath }) => filePath)
  // No pictures must give "" and not "[]", which would count as content in `withoutVainPrices` and
  // keep the price for pictures.
  const image = pictures.length ? JSON.stringify(pictures) : ''
  return {
    post: { title, content: form.content, cover: form.coverUrl, cover_mode: form.coverMode },
    weibo: { image },
    answer: { title, image, award_score: form.reward.score, award_score_type: form.reward.id },
    video: {
      title,
      video_id: form.videoId,
      video_url: form.videoUrl,
      video_cover: form.videoCover,
      video_time: form.videoTime,
    },
  }[name]
}

/** Readers are asked to pay only for what the content has. A draft keeps its price for what is still to come. */
export const withoutVainPrices = (payload: PublishPayload): PublishPayload => ({
  ...payload,
  content_pay: bit(payload.content_pay && payload.content),
  file_pay: bit(payload.file_pay && payload.file_data),
  picture_pay: bit(payload.picture_pay && payload.image),
})

/** The content of a request, without what changes from one attempt to the next. */
export const contentOf = (payload: object): string =>
  JSON.stringify({ ...payload, draft: undefined, draft_id: undefined, artificial: undefined })

/**
 * `isOrganisation` only affects how mentions are sent. An empty `editId` gives an undefined `id`,
 * which means a new post, and an empty `draftId` gives 0.
 */
export function payloadOf(
  { form, board, goods, columns }: Composition,
  kind: EditorKind,
  isOrganisation: boolean,
): QuestionPayload {
  // Later entries win, so the order matters. The `content` of a post, from `ownFieldsOf`, replaces
  // the trimmed one above it and goes out exactly as the form holds it.
  return {
    ...kind.sends,
    from: systemInfo().os,
    id: form.editId || undefined,
    uid: form.primaryUid,
    draft_id: form.draftId || 0,
    fid: board.fid,
    class_id: board.tid,
    oid: form.oid || '0',
    topic: form.topicName,

    // The first line may be indented.
    content: form.content.replace(/^\s*\n/, '').trimEnd(),
    ...ownFieldsOf(form, kind),
    audio_id: form.audioId,
    audio_url: form.audioUrl,
    audio_time: form.recordLength,
    file_data: ids(form.files),
    product_id: ids(goods) || 0,
    column_id: ids(columns) || 0,
    ...record(placeFields)(form),
    ...mentionsOf(form, kind, isOrganisation),

    ...audienceOf(form, board.fid),
    ...paySetOf(form.tipSet),
    is_nameless: bit(form.isNameless),
    is_anonymity: bit(form.isNameless),
    is_close_comment: bit(!form.isCloseComment),
    is_support_reply_nameless: bit(form.is_support_reply_nameless),
    reward_open: bit(form.is_accept_reward),
  }
}
