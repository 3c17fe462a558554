import { computed, type WritableComputedRef } from 'vue'
import { t } from '@/kit/text'
import { capitalized } from '@/community/core/format'
import { type SelectedForum, useInit, usePickedBoard } from '@/community/store'
import { boardWord, moderatorWord, wordOr } from '@/community/ui/viewer'

/** What members publish. The back-end calls a questionnaire "question", and a question "answer". */
export const kinds = {
  post: { name: 'post', type: 1, route: '/user/publish/publish', slot: 'selectedForum' },
  weibo: { name: 'weibo', type: 2, route: '/user/publish/weibo', slot: 'selectedForum2' },
  video: { name: 'video', type: 6, route: '/user/publish/video', slot: 'selectedForum6' },
  question: {
    name: 'question',
    type: 11,
    route: '/user/publish/questionnaire/questionnaire',
    slot: 'selectedForum2',
  },
  answer: { name: 'answer', type: 12, route: '/user/publish/quiz', slot: 'selectedForum2' },
} as const

export type KindName = keyof typeof kinds
export type Kind = (typeof kinds)[KindName]

export const kindOfType = (type?: string): Kind | undefined =>
  Object.values(kinds).find((kind) => String(kind.type) === type)

export const accepts = (board: { type: string[] }, kind?: Kind): boolean =>
  board.type.includes(String(kind?.type))

/** The site's word for a kind, as it stands within a sentence. */
export function wordFor({ name }: Kind): string {
  const { com_thread_name, weibo_name, video_name } = useInit().config.community
  const key = `editor.kind.${name}`
  if (name === 'post') return wordOr(com_thread_name, '帖子', key)
  if (name === 'weibo') return wordOr(weibo_name, '动态', key)
  return name === 'video' ? wordOr(video_name, '视频', key) : t(key)
}

/** The word where it stands alone, on a tab or a button. */
export const labelFor = (kind: Kind): string => capitalized(wordFor(kind))

/** The site's words for a board and its moderator, as values of a text. */
export const boardWords = () => ({ board: boardWord(), moderator: moderatorWord() })

/** The board that the newest editor of a kind publishes in, for pickers. */
export function boardSlot({ slot }: Kind): WritableComputedRef<SelectedForum> {
  const picked = usePickedBoard()
  return computed({ get: () => picked[slot], set: (board) => (picked[slot] = board) })
}

export const boardLabel = ({ fname, tname }: SelectedForum): string => (tname ? `${fname}/${tname}` : fname)
