import { reactive, ref, shallowRef, toRef, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { hideKeyboard } from '@/kit/views/keyboard'
import { activityPostAdd } from '@/community/api/events'
import { postAdd, type ReplyPayload } from '@/community/api/forumPosts'
import { showFailure } from '@/community/ui/failure'
import { useUnsentRecord } from '@/community/ui/inputs/unsentForm'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { type CommentedPost, isActivity, startsAnonymous } from '../model'
import { allowsAnonymity } from '../settings'
import { type CommentDraft, draftFields, pathsOf, readKeptDraft } from './draft'

export interface ReplyTarget {
  post: CommentedPost
  /** Who is answered. */
  uid: string
  nickname: string
  /** The comment that the reply goes under; none for a comment on the post. */
  floorId?: string
  /** The comment that is answered, where that isn't the one above it. */
  commentId?: string
  /** It answers a reply, not the comment above it. */
  isFollowUp?: boolean
  /** Leads a writer who has another tab open to the comments, once there is a new one. */
  showComments?: () => unknown
}

interface InputOptions {
  onSent: (target: ReplyTarget) => unknown
  /** The floor popup's input needs a text, and keeps one draft for each comment with its replies. */
  isInFloor?: boolean
}

export type CommentInput = ReturnType<typeof useCommentInput>

/** The state of `AgrCommentReplyNav`. The draft lasts until it is sent, or until another comment is answered. */
export function useCommentInput({ onSent, isInFloor = false }: InputOptions) {
  const isOpen = ref(false)
  const target = shallowRef<ReplyTarget>()
  const draftKey = ({ post, floorId = '', commentId = floorId }: ReplyTarget) =>
    `comment:${post.type}:${post.id}:${isInFloor ? `floor:${floorId}` : commentId}`
  const kept = useUnsentRecord(() => (target.value ? draftKey(target.value) : ''), readKeptDraft)
  const draft: CommentDraft = reactive({
    value: toRef(kept.form, 'value'),
    nameLess: toRef(kept.form, 'nameLess'),
    mentions: toRef(kept.form, 'mentions'),
    imgList: [],
  })

  /** The next comment has yet to be begun. Each starts as anonymous as the post, or it would give the author away. */
  let isNew = true

  const isEmpty = (): boolean => !draft.value && !draft.imgList.length

  function clear(): void {
    kept.clear()
    draft.imgList = []
    isNew = true
  }

  /** Whether another comment can be written. The draft of one that is under way must outlast its refusal. */
  function isFree(): boolean {
    if (send.isBusy) toast(t('comments.sending'))
    return !send.isBusy
  }

  function open(next: ReplyTarget): void {
    if (!isFree() || !judgeLoginRedirect()) return
    const isOther = target.value !== undefined && draftKey(target.value) !== draftKey(next)
    if (isOther && (!isInFloor || isEmpty())) clear()
    target.value = next
    draft.imgList = kept.form.pictures.map((path) => ({ filePath: path, src: { id: '', path } }))
    if ((isNew || isOther) && isEmpty()) draft.nameLess = startsAnonymous(next.post)
    isNew = false
    isOpen.value = true
  }

  /** Meanwhile the member may have begun another comment, which stays. */
  function close(sent: string): void {
    if (draft.value !== sent) return
    clear()
    // Whoever has closed it before the answer came may be writing in another field.
    if (isOpen.value) hideKeyboard()
    isOpen.value = false
  }

  function finish(to: ReplyTarget, sent: string): void {
    // Whoever has closed it meanwhile reads on in that tab.
    if (isOpen.value) to.showComments?.()
    close(sent)
    onSent(to)
  }

  const send = useAction(async () => {
    const to = target.value
    if (!to) return
    if (isInFloor && !draft.value.trim()) return toast(t('comments.needsText'))
    const { post, uid, floorId, commentId = floorId } = to
    const fields = { ...draftFields(draft), to_reply_id: floorId ?? 0, to_reply_uid: uid || 0 }
    if (isActivity(post)) {
      const event_id = post.event?.id ?? ''
      const rawData = { ...fields, event_id, to_reply_uid: floorId ? fields.to_reply_uid : 0 }
      toast(await activityPostAdd(rawData))
      return finish(to, fields.content)
    }
    const is_nameless = draft.nameLess && allowsAnonymity(to) ? 1 : 0
    const to_reply_second_id = commentId === floorId ? undefined : commentId
    const rawData: ReplyPayload = { ...fields, thread_id: post.id, to_reply_second_id, is_nameless }
    try {
      toast(await postAdd(rawData))
      finish(to, fields.content)
    } catch (reason) {
      showFailure(reason, {
        rawData,
        is_comment: true,
        // A comment that goes to review isn't listed or counted yet.
        onSent: () => close(fields.content),
      })
    }
  })

  watch(
    () => draft.imgList,
    (pictures) => (kept.form.pictures = pathsOf(pictures)),
    { flush: 'sync' },
  )

  return reactive({ isOpen, target, draft, isFree, open, send })
}
