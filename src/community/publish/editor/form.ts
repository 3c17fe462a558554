import { asRecord, asRecords } from '@/kit/data'
import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { t } from '@/kit/text'
import type { AtEntry, DraftRecord, PostDetail } from '@/community/api/records/post'
import { noBoard, type SelectedForum } from '@/community/store'
import { getAtList } from '@/community/ui/author/userNameDisplay'
import type { UploadItem } from '@/community/ui/pictures/pictureUploads'
import { fileNameOf } from '@/community/ui/post/attachments'
import { readTipSettings, tipSettingsOf } from '../pay/model'
import { isWholeBoard, type Member, readDepartments, readMembers, wholeBoard } from '../people/model'
import { settingFields } from '../settings/model'
import { sizeFormat } from '../tools/fileSize'
import type { EditorKind } from './editorKinds'

const UPLOADED = 100

const storedTile = (filePath: string): UploadItem => ({ filePath, progress: UPLOADED })

/** The pictures whose upload has ended, by their addresses at the back-end. */
export const storedTiles = (value: unknown): UploadItem[] =>
  asRecords(value)
    .filter(({ progress }) => progress === UPLOADED)
    .map(({ src, filePath }) => storedTile(text(asRecord(src).path ?? filePath)))

export const placeFields = {
  address: text,
  address_province: text,
  address_city: text,
  address_district: text,
}

const readReward = record({ id: text, name: text, score: text })

const formFields = {
  /** The published post that is being edited, and its author. */
  editId: text,
  primaryUid: text,
  draftId: text,

  title: text,
  content: text,
  imgList: storedTiles,
  coverUrl: text,
  coverMode: text,
  files: records({ id: text, name: text, size: text }),
  audioId: text,
  audioUrl: text,
  /** In seconds. */
  recordLength: number,
  videoId: text,
  videoUrl: text,
  videoCover: text,
  /** The member has chosen the cover, which then stays when the video is replaced. */
  isCoverChosen: flag,
  videoTime: text,

  /** The topic as shown. A known one is sent as `oid`, a newly typed one as `topicName`. */
  topicContent: text,
  topicName: text,
  oid: text,
  ...placeFields,
  atUserList: readMembers,
  atDepartMentList: readDepartments,

  /** A question's bounty, and the one that it was published with. */
  reward: readReward,
  publishedReward: readReward,

  tipSet: readTipSettings,
  ...settingFields,
  /** The board, and its class, allow anonymous content. */
  isAnonymous: flag,
  isAnonymousClassify: flag,
}

/** All that a member has entered, except for the board and the goods, which pickers leave in the store. */
export type EditorForm = RecordOf<typeof formFields>
export const readForm = record(formFields)

export type Source = PostDetail | DraftRecord

/** Chosen members, by the names that the picker and the post's page show. */
const chosenMembers = (members: AtEntry[]) =>
  readMembers(
    getAtList(members.map((member) => ({ ...member }))).map(({ uid, newName }) => ({
      uid,
      nickname: newName,
    })),
  )

function mentionedIn({ at_user, at_attention_user, forum }: Source): Member[] {
  const members = chosenMembers(at_user.length ? at_user : at_attention_user)
  // The back-end has the name of a whole board in Chinese alone.
  const everybody = t('editor.at.everybody', { fname: forum.name })
  return members.some(isWholeBoard) ? wholeBoard(everybody).users : members
}

/** The form of a published post or a draft. */
export function formOf(source: Source, { hasGrid }: EditorKind): EditorForm {
  const [topic = ''] = source.topic
  const isPublished = 'user' in source
  const { award_type: name, award_score: score } = source.answer.award
  const reward = { id: source.award_score_type, name, score }
  const isNameless = isPublished ? source.nameless_id !== '' : source.is_anonymity
  return {
    ...readForm({}),
    ...record(placeFields)(source),
    ...(isPublished
      ? { editId: source.id, primaryUid: source.user.uid }
      : { draftId: source.id, videoTime: source.video_time }),
    isNameless,
    // Its board has allowed it. Otherwise the author could neither see nor change it where boards decide.
    isAnonymous: isNameless,

    title: source.title,
    content: source.content,
    imgList: hasGrid ? source.image.map(({ image }) => storedTile(image)) : [],
    coverUrl: source.cover,
    coverMode: source.cover_mode,
    files: source.file.map((file) => ({ id: file.id, name: fileNameOf(file), size: sizeFormat(file.size) })),
    audioId: source.audio_id,
    audioUrl: source.audio_url,
    recordLength: source.audio_time,
    videoId: source.video_id,
    videoUrl: source.video_url,
    videoCover: source.video_cover,

    topicContent: topic,
    topicName: source.oid ? '' : topic,
    oid: source.oid,
    atUserList: mentionedIn(source),
    atDepartMentList: readDepartments(source.at_department),

    reward,
    publishedReward: readReward(isPublished ? reward : {}),

    tipSet: tipSettingsOf(source.pay_set),
    is_support_reply_nameless: source.is_support_reply_nameless,
    isCloseComment: !source.is_close_comment,
    is_accept_reward: source.reward_open,
    messagePush: source.send_message,
    look_jurisdiction: source.look_jurisdiction,
    seeUserList: chosenMembers(source.see_user),
    seeDepartMentList: readDepartments(source.see_department),
  }
}

export const readBoard = record({ fid: text, fname: text, tid: text, tname: text })

export function boardOf(source: Source): SelectedForum {
  const { forum, class_id: tid, class_name } = source
  const tname = class_name || ('class_names' in source ? source.class_names : '')
  return forum.id ? { fid: forum.id, fname: forum.name, tid, tname } : noBoard()
}

/** Whether the form holds something worth a draft. Attachments and a place alone are not. */
export function hasContent(form: EditorForm): boolean {
  const texts = [form.title, form.content, form.coverUrl, form.topicContent, form.audioUrl, form.videoId]
  const lists = [
    form.imgList,
    form.atUserList,
    form.atDepartMentList,
    form.seeUserList,
    form.seeDepartMentList,
  ]
  return form.messagePush || [...texts, ...lists].some(({ length }) => length > 0)
}

export const hasBounty = ({ reward }: EditorForm): boolean => Number(reward.score) > 0
