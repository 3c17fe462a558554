import { computed, nextTick, reactive, ref, toRef } from 'vue'
import { bus } from '@/kit/bus'
import { hideLoading, isBlocked } from '@/kit/feedback'
import { record, text } from '@/kit/fields'
import { onLoad, onShow, onUnload } from '@/kit/pages'
import { t } from '@/kit/text'
import { sendNormalPost } from '@/community/api/publishing'
import { onLaunched } from '@/community/core/launched'
import { markMemberPage } from '@/community/core/login'
import { noBoard, useAccount, useInit, useSession } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { dropPicks, takeHandOver, TOPIC_KEY } from '../handOver'
import { useAttachments } from '../tools/useAttachments'
import { useGoods } from '../tools/useGoods'
import { useMentions } from '../tools/useMentions'
import { usePlace } from '../tools/usePlace'
import type { EditorKind } from './editorKinds'
import type { Source } from './form'
import type { Send } from './newPost'
import { payloadOf } from './payload'
import { topicRetrieval } from './text'
import { useComposition } from './useComposition'
import { useLeaving } from './useLeaving'
import { useSending } from './useSending'
import { useSettings } from './useSettings'

interface EditorOptions {
  /** `sendNormalPost` by default. It also sends what goes to a manual review. */
  send?: Send
  /** Why the content can't be sent as it is, if so. */
  objection?: () => string | undefined
  /** Runs once the form is filled, with the post or draft that it came from. */
  onFilled?: (source?: Source) => void
  /** Saving a draft always closes the editor. */
  leavesAfterSaving?: boolean
}

const readTopic = record({ id: text, name: text })

/** The core of every editor. Its page shows it in an `EditorFrame` and binds its fields to `form`. */
export function useEditor(
  kind: EditorKind,
  { send = sendNormalPost, objection, onFilled, leavesAfterSaving }: EditorOptions = {},
) {
  const init = useInit()
  const session = useSession()
  const account = useAccount()

  const isReady = ref(false)
  const isRich = computed(() => kind.name === 'post' && init.getHaveEmpower('move_rich_text'))
  const backedUp = useComposition(kind, () => isRich.value)
  const { composition, fill, backupKey, dropBackup } = backedUp
  const { form } = composition
  const { power, refresh, ...settings } = useSettings(kind, composition)
  const payload = () => payloadOf(composition, kind, init.getHaveEmpower('company_weixin'))
  const sending = useSending({
    ...backedUp,
    kind,
    payload,
    send,
    // Whoever goes back during an upload is offered to save what isn't whole yet.
    objection: () => (isBlocked() ? t('upload.wait') : objection?.()),
  })
  const { saveAndLeave, ...leaving } = useLeaving({ ...backedUp, ...sending })
  const mayAttach = computed(() =>
    Boolean(kind.attachments && account.userPower.upload_file && power.data?.upload_file),
  )

  function selectTopic({ id, title }: { id: string; title: string }): void {
    Object.assign(form, { oid: id, topicContent: title, topicName: id ? '' : title })
  }

  /** For a text in which "#topic#" names the topic. */
  async function contentInput(typed: string): Promise<void> {
    const tagged = init.getHaveEmpower('agapi_topic') ? topicRetrieval(typed) : undefined
    form.content = typed
    if (!tagged) return
    // The field only redraws for a text that differs from the one it was given last.
    await nextTick()
    form.content = tagged.text
    selectTopic({ id: '', title: tagged.topic })
  }

  function takeHandOvers(): void {
    if (!isReady.value) return
    if (session.hasLogin) refresh()
    const { id, name } = readTopic(takeHandOver(TOPIC_KEY))
    if (name) selectTopic({ id, title: name })
  }

  bus.on('back', ({ fid, isAnonymous }) => {
    if (fid === composition.board.fid) Object.assign(form, { isAnonymous, isAnonymousClassify: false })
  })
  bus.on('backClassify', ({ fid, isAnonymousClassify }) => {
    if (fid === composition.board.fid) form.isAnonymousClassify = isAnonymousClassify
  })

  markMemberPage()
  onLoad(async () => {
    await onLaunched
    const source = fill()
    if (source) dropPicks()
    onFilled?.(source)
    isReady.value = true
    takeHandOvers()
    judgeLoginRedirect()
  })
  onShow(takeHandOvers)
  // The mask of an upload that is still under way would block the next page.
  onUnload(hideLoading)

  return reactive({
    kind,
    form,
    board: toRef(composition, 'board'),
    isReady,
    isRich,
    isEdit: computed(() => form.editId !== ''),
    mayAttach,
    ...settings,
    /** Stays on after a success, until the page has closed. */
    isSending: computed(() => sending.phase.value !== 'writing'),
    confirm: sending.publish,
    saveInDraft: leavesAfterSaving ? saveAndLeave : sending.saveDraft,
    ...leaving,
    ...useAttachments(form, kind),
    // After the others, because it empties the picked goods when the page closes.
    ...useGoods(composition, kind),
    ...useMentions(composition, () => power.data),
    ...usePlace(form, kind),
    contentInput,
    selectTopic,
    delTopic: () => selectTopic({ id: '', title: '' }),
    delForum: () => void (composition.board = noBoard()),
    backupKey,
    dropBackup,
  })
}

export type Editor = ReturnType<typeof useEditor>
