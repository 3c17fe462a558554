/*
 * Carries out what a moderator decides about a post: marks, rewards, mutes, deletion and moves.
 * Marks and rewards go through one management request under a spinner, and its message is shown as
 * a toast. The functions that choose a length only return the choice, or undefined if there is
 * none, and leave the request to their caller. A move spans two pages, so it keeps the post in a
 * closure and takes the board from the shared store when the page shows again.
 */
import { choose, confirm, toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { transferForum } from '@/community/api/boards'
import { forumManagement, type Mark, type PostManagement } from '@/community/api/moderation'
import type { ForbiddenSetting } from '@/community/api/mutes'
import type { PostListEntry } from '@/community/api/records/post'
import { capitalized } from '@/community/core/format'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { useBanSettings, useInit, usePickedBoard } from '@/community/store'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { complaintQuery } from '../postActions'
import { PostType } from '../postKinds'

const PIN_DAYS = [1, 3, 7, 30]

type PinEnd = Pick<PostManagement, 'end_time' | 'custom'>

export async function setMark(
  post: PostListEntry,
  type: Mark,
  isOn: boolean,
  end: PinEnd = {},
): Promise<void> {
  // An empty end adds no fields, so marks without an end need not pass one.
  const { info } = await spinUntil(forumManagement({ id: post.id, type, is_on: isOn ? 1 : 0, ...end }))
  toast(info)
}

/** "custom": the moderator wants to pick a date. */
export async function choosePinEnd(): Promise<PinEnd | 'custom' | undefined> {
  const lengths = PIN_DAYS.map((count) => t('manage.days', { count }))
  const entries = [...lengths, t('manage.forGood'), t('manage.customEnd')]
  const chosen = await choose({ title: t('manage.pinLength'), entries })
  if (chosen === undefined) return undefined
  // The entries are the four lengths, then for good, then custom. Index 2 gives 7 days, index 5 is
  // custom, and index 4 lies past the end of PIN_DAYS, so its end_time is undefined: a pin without
  // an end. A new entry has to keep this order.
  return chosen === entries.length - 1 ? 'custom' : { end_time: PIN_DAYS[chosen], custom: 0 }
}

export const pointsName = (): string => capitalized(useInit().config.reward_score_type_name)

export async function rewardPost({ id }: PostListEntry, num: number, reward_explain: string): Promise<void> {
  const reward = [{ flag: useInit().config.reward_score_type, num }]
  const { info, isRepeat } = await spinUntil(
    forumManagement({ id, type: 'reward', is_on: 1, reward, reward_explain }),
  )
  toast(isRepeat ? t('manage.rewardedOnce') : info)
}

export interface MuteDraft {
  /** The id of the chosen length. */
  time: string
  reasons: ForbiddenSetting['reason']
}

export async function chooseMuteLength(): Promise<MuteDraft | undefined> {
  const settings = useBanSettings()
  await withSpinner(settings.updateForbiddenSetting())
  const { time, reason } = settings.getForbiddenSetting
  // Without a choice the index is -1, which finds nothing, so the result is undefined.
  const chosen =
    time[(await choose({ title: t('manage.muteLength'), entries: time.map(({ name }) => name) })) ?? -1]
  return chosen && { time: chosen.id, reasons: reason }
}

export async function deleteAsModerator(post: PostListEntry): Promise<void> {
  const isQuestion = post.type === PostType.question
  // Only a question is confirmed here; other posts go straight to the deletion page.
  if (isQuestion && !(await confirm({ content: t('manage.askDeleteQuestion'), danger: true }))) return
  await open('/packageA/post-page/post-delate', { query: complaintQuery(post) })
}

/** Returns the function that starts a move: it opens the board picker, and the move is confirmed on the way back. */
export function useMovePost(onMoved: (id: string) => void): (post: PostListEntry) => Promise<void> {
  const picked = usePickedBoard()
  const forget = () => picked.updateMoveForum({ fid: '', fname: '' })
  // The post whose move waits for a board. It is undefined in sheets that began no move, which is
  // how their callbacks know to do nothing.
  let moving: PostListEntry | undefined

  const finish = useAction(async () => {
    const post = moving
    if (!post) return
    const { fid, fname } = picked.moveForum
    // Cleared before the question is asked, so that another showing of the page meanwhile can't
    // start the same move twice. The board has to be read before it is forgotten.
    moving = undefined
    forget()
    const question = {
      content: t('manage.askMove', { board: fname }),
      confirmText: t('manage.yes'),
      cancelText: t('manage.no'),
    }
    // Coming back without a board ends the move silently.
    if (!fid || !(await confirm(question))) return

    await spinUntil(transferForum({ id: fid, tid: post.id }))
    toast(t('manage.moved'))
    onMoved(post.id)
  })
  onShow(() => finish())

  return async (post) => {
    // A board left from an earlier pick would otherwise be offered if the viewer comes back
    // without choosing.
    forget()
    await open('/user/publish/select-third', { query: { type: 20, id: post.id, ...wayBack() } })
    // Set only once the picker has opened, so a showing of this page before that finishes nothing.
    moving = post
  }
}
