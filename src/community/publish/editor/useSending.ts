import { ref } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { confirm, toast } from '@/kit/feedback'
import { getCurrentPages, onUnload, usePage } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getTypeDraftList, type PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { goBackHomePage, historyBack } from '@/community/core/navigation/back'
import { TOKEN } from '@/community/questions'
import { memberRef, useAccount, useInit } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { viewerId } from '@/community/ui/viewer'
import { boardWords } from '../kinds'
import { showInList } from '../showInList'
import { isCorrection } from './attempts'
import type { EditorKind } from './editorKinds'
import { hasBounty } from './form'
import { newPostSender, type Send } from './newPost'
import { contentOf, withoutVainPrices } from './payload'
import { onTextChange } from './text'
import type { useComposition } from './useComposition'

interface SendingOptions extends ReturnType<typeof useComposition> {
  kind: EditorKind
  payload: () => PublishPayload
  send: Send
  /** Why it can't be sent as it is, if so. */
  objection: () => string | undefined
}

/** Where an editor stands. After `saved` and `published` its page closes. */
type Phase = 'writing' | 'savingDraft' | 'publishing' | 'saved' | 'published'

const SAVING_DRAFT = 1
const ASKS_FOR_BOARD = 2
/** The back-end's lists take a moment to show what it has accepted. */
const SETTLE_MS = { draft: 400, post: 1500 }

const toPost = (id: string) => ({ id, uid: viewerId() })
const toDraft = (draft_id: string) => ({ draft_id })
const announce = (text: string) => toast({ text, icon: 'success', duration: NOTICE_MS })

/** Resolves with false if the member would rather pick a board first. */
export async function confirmBoard(fid: string): Promise<boolean> {
  if (fid || useInit().config.community.must_choose_forum !== ASKS_FOR_BOARD) return true
  return confirm({ title: t('editor.askWithoutBoard', boardWords()) })
}

/** Publishes what an editor holds, or saves it as a draft. */
export function useSending(options: SendingOptions) {
  const { kind, composition, attempts, payload, send, leaveDraft, holdBackup, dropBackup, dropCopies } =
    options
  const { form } = composition
  const account = useAccount()
  const later = useDelay()
  const sendNew = newPostSender(send, toPost, () => attempts.posts)
  const sendDraft = newPostSender(send, toDraft, () => attempts.drafts)
  const phase = ref<Phase>('writing')
  /** What was last saved as a draft. A new login closes the editor and resets this, so that it comes back. */
  const saved = memberRef(() => ({ id: '', content: '' }))
  const isSaved = (): boolean => contentOf(payload()) === saved.value.content
  /** The search for a draft that was saved without a name. The author can write on meanwhile. */
  let naming: Promise<void> | undefined
  /** Only the first request says that it publishes an opened draft. */
  let openedDraft = usePage().query.draft
  /** The page may be left while a post is on its way. */
  let isClosed = false

  async function attempt(post: PublishPayload): Promise<void> {
    if (phase.value !== 'writing') return
    const reason = options.objection()
    if (reason) return toast(reason)

    const step = post.draft === SAVING_DRAFT ? 'savingDraft' : 'publishing'
    phase.value = step
    const releaseBackup = holdBackup()
    try {
      if (!post.artificial && !(await confirmBoard(composition.board.fid))) return
      openedDraft = undefined
      await naming
      post.draft_id = form.draftId || 0
      await (step === 'savingDraft' ? saveDraft(post) : publish(post))
    } catch (failure) {
      const isUnanswered = !(failure instanceof Refused)
      const review = { resend: () => void attempt({ ...post, artificial: 1 }) }
      if (isUnanswered && isClosed) toast(t('editor.unpublished'))
      else if (isUnanswered && post.artificial) toast(t('editor.reviewFailed'))
      else showFailure(failure, post.artificial ? undefined : review)
    } finally {
      releaseBackup()
      if (phase.value === step) phase.value = 'writing'
    }
  }

  async function saveDraft(post: PublishPayload): Promise<void> {
    const { id } = await sendDraft(post)
    // A draft that was deleted on another device is stored as a new one.
    form.draftId = id || form.draftId
    saved.value = { id: form.draftId, content: contentOf(post) }
    await delay(SETTLE_MS.draft)
    announce(t('editor.draftSaved'))
    if (!form.draftId) naming = nameDraft(post)
  }

  /** For a back-end that doesn't name what it has stored: the next save would make a second draft. */
  async function nameDraft({ title = '', content = '', video_id = '' }: PublishPayload): Promise<void> {
    const { drafts } = attempts
    const [newest] = await getTypeDraftList({ page: 1, type: kind.name }).catch(() => [])
    const isSame = newest?.title === title && newest.content === content && newest.video_id === video_id
    // Without a text, it could be any other one.
    if (!isSame || !(title || content)) return
    saved.value.id = newest.id
    // Whoever has emptied the text meanwhile writes another post, with attempts of its own.
    if (attempts.drafts === drafts) form.draftId = newest.id
  }

  /** A draft whose answer was lost would stay in the box after its post is published. */
  async function findDraft(post: PublishPayload): Promise<void> {
    if (form.draftId || !isCorrection(attempts.drafts, post)) return
    const found = await sendDraft({ ...post, draft: SAVING_DRAFT }).catch((reason: unknown) => {
      if (!(reason instanceof Refused)) throw reason
    })
    if (found?.id) post.draft_id = form.draftId = found.id
  }

  async function publish(post: PublishPayload): Promise<void> {
    // After a reload the rights may still be on their way.
    const mayEdit = !account.isPowerKnown || account.userPower.edit_my_thread
    // What waits for a payment or a review can't be changed yet. Only tokens are paid at the cashier. But they may take
    // the place of points that an attempt without an answer has offered.
    const isPaidLater = hasBounty(form) && form.reward.id === TOKEN && !attempts.posts.sent.length
    const isCorrectable = mayEdit && !post.artificial && !form.editId && !isPaidLater
    await findDraft(post)
    const { info, next } = await (isCorrectable ? sendNew : send)(post)
    if (next) return void (isClosed ? toast(t('editor.unpublished')) : await next())

    phase.value = 'published'
    dropCopies()
    dropBackup()
    if (post.artificial) {
      toast(info)
      return later(NOTICE_MS, () => showInList(kind, post.fid))
    }
    await delay(SETTLE_MS.post)
    if (kind.name !== 'post') webStorage.set('postSendMessage', info)
    announce(t('editor.published'))
    if (kind.endsInList) return later(NOTICE_MS, () => showInList(kind, post.fid))
    // An edited post keeps its place in the feed below, and its row is up to date already.
    if (!form.editId) bus.emit('refreshIndexList')
    later(NOTICE_MS, () => (getCurrentPages().length > 1 ? goBackHomePage() : historyBack()))
  }

  onTextChange(form, (isEmptied) => {
    if (isEmptied) leaveDraft()
    // Whoever undoes that goes on with the draft.
    if (!form.draftId && saved.value.id && isSaved()) form.draftId = saved.value.id
  })
  // After its draft is deleted, the content is nowhere but here.
  bus.on('draftRemoved', (id) => {
    if (id === saved.value.id) saved.value = { id: '', content: '' }
    if (id === form.draftId) form.draftId = ''
  })
  onUnload(() => (isClosed = true))

  return {
    phase,
    isSaved,
    saveDraft: () => attempt({ ...payload(), draft: SAVING_DRAFT }),
    publish: () => attempt({ ...withoutVainPrices(payload()), draft: (form.draftId && openedDraft) || 0 }),
  }
}
