/*
 * Keeps the lists of a post's comments, the popup with replies and the input in step. A tap
 * reaches `manage`, which notes the comment, loads the viewer's rights and offers a menu; the
 * chosen entry runs through `act` to its handler. What is sent comes back through `showSent`,
 * deletions come over the bus, and a pin or an accepted answer makes the lists reload. A list gets
 * these updates only if `addList` has made it.
 */
import { computed, reactive } from 'vue'
import { bus } from '@/kit/bus'
import { choose, confirm, toast } from '@/kit/feedback'
import { settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { Switch } from '@/community/api/arguments'
import { deleteComment, setCommentTop } from '@/community/api/comments'
import { getThreadInfo } from '@/community/api/posts'
import { acceptAnswer } from '@/community/api/questions'
import { cutText } from '@/community/core/format'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { useAccount } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { boardRights } from '@/community/ui/post/manage/authoring'
import { viewerId } from '@/community/ui/viewer'
import { useFloor } from './floor/useFloor'
import { type ReplyTarget, useCommentInput } from './input/useCommentInput'
import { type CommentList, type CommentListType, useCommentList } from './list/useCommentList'
import {
  type CommentAction,
  commentActions,
  type CommentedPost,
  type CommentRow,
  isActivity,
  isQuestion,
  takesComments,
} from './model'

const REPORT_EXCERPT_LENGTH = 50

export type Comments = ReturnType<typeof useComments>

/**
 * Reading, writing and managing the comments of a post. `AgrComment` shows a list from `addList`, and `CommentLayers`
 * the popups.
 */
export function useComments(post: () => CommentedPost) {
  const lists: CommentList[] = []
  // Answers are counted for a question, replies for other posts; a row without the field counts as
  // 0.
  const count = computed(() => post()[isQuestion(post()) ? 'answer_num' : 'reply_count'] ?? 0)
  const floor = useFloor(post)
  const input = useCommentInput({ onSent: showSent })

  function addList(type?: CommentListType): CommentList {
    const list = useCommentList(post, type)
    lists.push(list)
    return list
  }

  async function reload(): Promise<void> {
    // The lists start together, so that those with the same query can share one request.
    await Promise.all(lists.map((list) => list.reload()))
  }

  /** The operation has brought a new reply to the comment above it. */
  function showSent({ floorId }: ReplyTarget): void {
    if (!floorId) for (const list of lists) void list.showNewest()
  }

  function write(showComments?: ReplyTarget['showComments']): void {
    const { author_uid = '', user } = post()
    // Without a `floorId` the input takes this for a comment on the post itself.
    input.open({ post: post(), uid: author_uid, nickname: user?.nickname ?? '', showComments })
  }

  function reply(comment: CommentRow): void {
    // The popup has an input of its own, with its own drafts, so this comes before the post's
    // input is considered.
    if (floor.isOpen) return floor.reply(comment)
    if (!takesComments(post())) return toast(t('comments.closed'))
    // `commentId` is left out, so it defaults to `floorId` and no second id is sent with the
    // reply.
    input.open({
      post: post(),
      uid: comment.author_uid,
      nickname: comment.user?.nickname ?? '',
      floorId: comment.id,
    })
  }

  const remove = useAction(
    async ({ id }: CommentRow) => {
      if (
        !(await confirm({ title: t('comments.askDelete'), confirmText: t('comments.delete'), danger: true }))
      )
        return
      // An activity's comments belong to its event, so the event's id goes along in place of the
      // post's. `to_reply_id` is set only while the popup is open. The lists aren't touched here:
      // they wait for `commentRemoved`.
      const request = deleteComment({
        id,
        [isActivity(post()) ? 'event_id' : 'thread_id']: isActivity(post()) ? post().event?.id : post().id,
        to_reply_id: floor.isOpen ? floor.comment?.id : undefined,
      })
      await spinUntil(request)
      toast(t('comments.deleted'))
    },
    { rowOf: ({ id }) => id },
  )

  async function setTop({ id }: CommentRow, top: Switch): Promise<void> {
    toast(await spinUntil(setCommentTop({ id, top })))
    void reload()
  }

  async function accept({ id }: CommentRow): Promise<void> {
    const tid = post().id
    const change = settle({
      name: `accept-answer:${id}`,
      send: () => acceptAnswer({ answerId: id, tid }),
      // The post is read again, and the answer counts as accepted once the post names this very
      // comment.
      isDone: async () => (await getThreadInfo(tid))?.accept_answer_id === id,
    })
    toast((await spinUntil(change)) || t('comments.accepted'))
    void reload()
  }

  async function report({ id, author_uid, nameless_id, content }: CommentRow): Promise<void> {
    if (!judgeLoginRedirect()) return
    const text = cutText(content, REPORT_EXCERPT_LENGTH)
    // The report page learns that the writer is anonymous, but not the `nameless_id`.
    const anonymous = nameless_id ? 1 : undefined
    await open('/packageA/report/report', {
      query: { type: 'comment', id, to_uid: author_uid, anonymous, text, ...wayBack() },
    })
  }

  // The record type demands a handler for every `CommentAction`, so a new action in the model
  // won't compile until it has one here. The two follow-ups differ from `reply` in their label,
  // not in what they do.
  const handlers: Record<CommentAction, (comment: CommentRow) => unknown> = {
    accept,
    askMore: reply,
    answerMore: reply,
    reply,
    pin: (comment) => setTop(comment, 1),
    unpin: (comment) => setTop(comment, 0),
    report,
    delete: remove,
  }

  /** Meanwhile other actions can be taken, on this comment and on others. */
  const act = useAction(async (action: CommentAction, comment: CommentRow) => handlers[action](comment), {
    rowOf: (action, { id }) => `${action}:${id}`,
  })

  /** Another comment may be tapped, or its replies opened, while the rights load. The last tap counts. */
  let tapped: { comment: CommentRow; isInFloor: boolean } | undefined

  const showActions = useAction(async () => {
    const { forum_admin, forum_super_admin, is_admin } = await withSpinner(boardRights(post().fid || 0))
    // The menu depends on where the comment was tapped. If the popup has opened or closed while
    // the rights loaded, the tap is dropped.
    if (!tapped || tapped.isInFloor !== floor.isOpen) return
    // Taken out before the menu opens, as a later tap may replace `tapped` while `choose` waits.
    // The action must hit the comment that the entries were made for.
    const { comment, isInFloor } = tapped
    const actions = commentActions(comment, post(), {
      viewerUid: viewerId(),
      isAdmin: Boolean(forum_admin || forum_super_admin || is_admin),
      mayDelete: useAccount().userPower.delete_thread,
      isInFloor,
    })
    const entries = actions.map((action) => ({
      text: t(`comments.${action}`),
      color: action === 'delete' ? 'var(--error-text)' : undefined,
    }))
    // Entries and actions share their order, so the index fits both. No choice becomes -1, which
    // finds no action, while 0 is a real choice and needs `??`.
    const action = actions[(await choose({ entries })) ?? -1]
    // Not awaited, so `showActions` is done and the next menu can open while, say, a deletion is
    // still under way.
    if (action) void act(action, comment)
  })

  function manage(comment: CommentRow): void {
    tapped = { comment, isInFloor: floor.isOpen }
    void showActions()
  }

  bus.on('commentRemoved', (id) => {
    // The array is built when the event comes, so lists added later are included.
    for (const list of [...lists, floor]) list.remove(id)
  })

  return reactive({
    post: computed(post),
    count,
    floor,
    input,
    addList,
    reload,
    write,
    reply,
    remove,
    manage,
  })
}
