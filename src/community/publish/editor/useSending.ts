import { computed, ref } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { choose, confirm, toast } from '@/kit/feedback'
import { getCurrentPages, onBackRequest, onUnload, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { getTypeDraftList, type PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import {
  goBackHomePage,
  historyBack,
  replaceByNewList,
  replaceOrReturn,
} from '@/community/core/navigation/back'
import { TOKEN } from '@/community/questions'
import { useAccount, useDraft, useInit } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { viewerId } from '@/community/ui/viewer'
import { boardWords } from '../kinds'
import { isCorrection } from './attempts'
import type { EditorKind } from './editorKinds'
import { hasContent } from './form'
import { newPostSender, type Send, type Sent } from './newPost'
import { contentOf, withoutVainPrices } from './payload'
import type { useComposition } from './useComposition'

interface SendingOptions extends ReturnType<typeof useComposition> {
  kind: EditorKind
  payload: () => PublishPayload
  send: Send
  /** Why it can't be sent as it is, if so. */
  objection?: () => string | undefined
  leavesAfterSaving?: boolean
}

type Intent = 'publish' | 'save' | 'saveAndLeave'

const SAVING_DRAFT = 1
const ASKS_FOR_BOARD = 2
/** The back-end's lists take a moment to show what it has accepted. */
const SETTLE_MS = { draft: 400, post: 1500 }

const announce = (text: string) => toast({ text, icon: 'success', duration: NOTICE_MS })

/** Resolves with false if the member would rather pick a board first. */
export async function confirmBoard(fid: string): Promise<boolean> {
  if (fid || useInit().config.community.must_choose_forum !== ASKS_FOR_BOARD) return true
  return confirm({ title: t('editor.askWithoutBoard', boardWords()) })
}

/** Asks whether to save before leaving. Resolves with undefined if the member would rather stay. */
export async function askToSave(): Promise<boolean | undefined> {
  const entries = [t('editor.leave.save'), t('editor.leave.discard')]
  const choice = await choose({ title: t('editor.leave.title'), entries })
  return choice === undefined ? undefined : choice === 0
}

/** Publishes, saves drafts, and asks before unsaved content is left behind. */
export function useSending({
  kind,
  composition,
  attempts,
  payload,
  send,
  objection,
  leavesAfterSaving,
  snapshot,
  isChanged,
  isBackedUp,
  publishing,
  dropBackup,
  dropCopies,
}: SendingOptions) {
  const { form } = composition
  const later = useDelay()
  /** Only the first request says that it publishes an opened draft. */
  let openedDraft = usePage().query.draft
  /** The content that was last saved as a draft, or given up. */
  let finished = ''
  /** The content that was given up for a draft. Until one has opened, leaving still asks about it. */
  let replaced = ''
  /** What was last sent, as a backup holds it. */
  let sentText = ''
  /** What waits for its answer. */
  let underWay: 'draft' | 'post' | undefined
  /** The search for a draft that was saved without a name. The author can write on meanwhile. */
  let naming: Promise<void> | undefined
  /** The page may be left while a post is on its way. */
  let isClosed = false
  /** The back-end's lists have the post by now. */
  let isListed = false
  const outcome = ref<'published' | 'saved'>()
  const sendDraft = newPostSender(
    send,
    (draft_id) => ({ draft_id }),
    () => attempts.drafts,
  )
  const sendNew = newPostSender(
    send,
    (id) => ({ id, uid: viewerId() }),
    () => attempts.posts,
  )

  /** A draft whose answer was lost would stay in the box after its post is published. */
  async function findDraft(post: PublishPayload): Promise<void> {
    await naming
    if (form.draftId) post.draft_id = form.draftId
    if (form.draftId || !isCorrection(attempts.drafts, post)) return
    const saved = await sendDraft({ ...post, draft: SAVING_DRAFT }).catch((reason: unknown) => {
      if (!(reason instanceof Refused)) throw reason
    })
    if (saved?.id) post.draft_id = form.draftId = saved.id
  }

  const account = useAccount()
  // After a reload the rights may still be on their way.
  const mayEdit = (): boolean => !account.isPowerKnown || account.userPower.edit_my_thread
  const hasBounty = (): boolean => Number(form.reward.score) > 0

  const attempt = useAction(async (intent: Intent, refused?: PublishPayload) => {
    if (outcome.value) return
    const reason = objection?.()
    if (reason) return toast(reason)
    if (!refused && !(await confirmBoard(composition.board.fid))) return

    const isSaving = intent !== 'publish'
    underWay = isSaving ? 'draft' : 'post'
    if (isSaving) await naming
    if (!refused) sentText = snapshot()
    const draft = isSaving ? SAVING_DRAFT : (form.draftId && openedDraft) || 0
    const body: PublishPayload = refused
      ? { ...refused, artificial: 1 }
      : { ...(isSaving ? payload() : withoutVainPrices(payload())), from: systemInfo().os, draft }
    openedDraft = undefined
    try {
      // What waits for a payment or a review can't be changed yet. Only tokens are paid at the cashier. But they may take
      // the place of points that an attempt without an answer has offered.
      const isPaidLater = hasBounty() && form.reward.id === TOKEN && !attempts.posts.sent.length
      const isCorrectable = mayEdit() && !refused && !form.editId && !isPaidLater
      const sendPost = isCorrectable ? sendNew : send
      const publish = () => publishing(findDraft(body).then(() => sendPost(body)))
      const sent = await (isSaving ? sendDraft(body) : publish())
      await (isSaving ? endSaving(sent, body, intent) : endPublishing(sent, body))
    } catch (failure) {
      const isUnanswered = !(failure instanceof Refused)
      if (isUnanswered && isClosed && !isSaving) toast(t('editor.unpublished'))
      else if (isUnanswered && refused) toast(t('editor.reviewFailed'))
      else showFailure(failure, refused ? undefined : { resend: () => void attempt(intent, body) })
    } finally {
      underWay = undefined
    }
  })

  /** For a back-end that doesn't name what it has stored: the next save would make a second draft. */
  async function nameSaved({ title = '', content = '', video_id = '' }: PublishPayload): Promise<void> {
    const [newest] = await getTypeDraftList({ page: 1, type: kind.name }).catch(() => [])
    const isSame = newest?.title === title && newest.content === content && newest.video_id === video_id
    // Without a text, it could be any other one.
    if (isSame && (title || content)) form.draftId = newest.id
  }

  async function endSaving({ id }: Sent, body: PublishPayload, intent: Intent): Promise<void> {
    // A draft that was deleted on another device is stored as a new one.
    form.draftId = id || form.draftId
    finished = contentOf(body)
    if (intent === 'saveAndLeave') finish('saved')
    await delay(SETTLE_MS.draft)
    announce(t('editor.draftSaved'))
    if (intent === 'saveAndLeave') later(NOTICE_MS, historyBack)
    else if (!form.draftId) naming = nameSaved(body)
  }

  async function endPublishing({ info, next }: Sent, { fid, artificial }: PublishPayload): Promise<void> {
    if (next) return void (isClosed ? toast(t('editor.unpublished')) : await next())
    finish('published')
    if (artificial) {
      toast(info)
      return later(NOTICE_MS, () => showInList(fid))
    }
    await delay(SETTLE_MS.post)
    if (kind.name !== 'post') webStorage.set('postSendMessage', info)
    announce(t('editor.published'))
    isListed = true
    if (isClosed) renewFeed()
    later(NOTICE_MS, () => (kind.endsInList ? showInList(fid) : returnToFeed()))
  }

  function finish(how: 'published' | 'saved'): void {
    outcome.value = how
    if (how === 'published') dropCopies()
    // What a closed editor has left may have been changed since.
    if (!isClosed || isBackedUp(sentText)) dropBackup()
  }

  function showInList(fid: PublishPayload['fid']): Promise<unknown> {
    return fid
      ? replaceByNewList('/packageA/forum-detail/normal', { query: { fid } })
      : replaceOrReturn('/packageA/ucard/ucard', { query: { forumType: kind.type } })
  }

  const returnToFeed = () => (getCurrentPages().length > 1 ? goBackHomePage() : historyBack())

  /** The feed waits below the editor. An edited post keeps its place there, and its row is up to date already. */
  function renewFeed(): void {
    if (!kind.endsInList && !form.editId) bus.emit('refreshIndexList')
  }

  const isPublishing = (): boolean => underWay === 'post' && !outcome.value
  const isFinished = (): boolean => contentOf(payload()) === finished
  const isReplaced = (): boolean => contentOf(payload()) === replaced

  function isUnsaved(): boolean {
    const { board, goods, columns } = composition
    const hasAny = hasContent(form) || board.fid !== '' || goods.length + columns.length > 0
    return hasAny && !form.editId && !isPublishing() && !outcome.value && !isFinished()
  }

  /** Resolves with whether the content is saved or given up. */
  async function saveOrGiveUp(intent: Intent): Promise<boolean> {
    const isWanted = await askToSave()
    if (isWanted) await attempt(intent)
    return isWanted === false || isFinished()
  }

  const offerSaving = useAction(async () => {
    if (!(await saveOrGiveUp('saveAndLeave')) || outcome.value) return
    finished = contentOf(payload())
    await historyBack()
  })

  /** Asks before a draft takes the place of unsaved content. */
  async function mayReplace(): Promise<boolean> {
    if (isHeld()) return false
    if (!isUnsaved() || !isChanged() || isReplaced()) return true
    const isSettled = await saveOrGiveUp('save')
    if (isSettled) replaced = contentOf(payload())
    return isSettled
  }

  /** A draft's own ending or failure comes first, and so does the payment for a bounty. */
  function isHeld(): boolean {
    const isOrdering = isPublishing() && hasBounty()
    if (isOrdering) toast(t('editor.publishing'))
    if (underWay === 'draft') toast(t('editor.savingDraft'))
    return isOrdering || underWay === 'draft'
  }

  /** A published post is left without a question. Its backup holds the changes for the next time it is edited. */
  function mayLeave(): boolean {
    if (isHeld()) return false
    if (isUnsaved()) void offerSaving()
    else if (!isPublishing() && !(form.editId && isChanged())) dropBackup()
    return !isUnsaved()
  }

  // After its draft is deleted, the content is nowhere but here.
  bus.on('draftRemoved', (id) => {
    if (id === form.draftId) form.draftId = finished = replaced = ''
  })
  onBackRequest((by) => by === 'program' || mayLeave())
  onUnload(() => {
    // The draft that takes its place is handed over by now. After a new login, what was given up for it comes back.
    if (isFinished() || (isReplaced() && useDraft().reEditMyPost)) dropBackup()
    isClosed = true
    if (isListed) renewFeed()
  })

  return {
    /** Stays on after a success, until the page has closed. */
    isSending: computed(() => attempt.isBusy || outcome.value !== undefined),
    confirm: () => attempt('publish'),
    saveInDraft: () => attempt(leavesAfterSaving ? 'saveAndLeave' : 'save'),
    closePage: () => mayLeave() && historyBack(),
    mayReplace,
  }
}
