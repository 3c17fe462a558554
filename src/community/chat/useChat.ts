import { computed, watch } from 'vue'
import { bus } from '@/kit/bus'
import { chooseImages } from '@/kit/devices'
import { choose } from '@/kit/feedback'
import { type PagedList, usePagedList } from '@/kit/lists'
import { usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { afterPaint } from '@/kit/views/measure'
import { type ChatMessage, getChatHistory, getNewChatMessages } from '@/community/api/chat'
import { memberRef } from '@/community/store'
import { useLoginOnLapse } from '@/community/ui/login/lapse'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { isMember, viewerId } from '@/community/ui/viewer'
import { useOutbox } from './useOutbox'

/** Little more than a screen, so that a chat opens quickly. */
const FIRST_PAGE_SIZE = 14
const PAGE_SIZE = 30
const POLL_MS = 3000

const preloaded = memberRef<{ to: string; rows: Promise<ChatMessage[]> } | undefined>(() => undefined)

/** Asks for a chat's latest messages while its page is still opening. */
export function preloadChat(to: string): void {
  const rows = getChatHistory({ to, row: FIRST_PAGE_SIZE })
  // The page shows the failure.
  rows.catch(() => {})
  preloaded.value = { to, rows }
}

function takePreloaded(to: string): Promise<ChatMessage[]> | undefined {
  const taken = preloaded.value
  preloaded.value = undefined
  return taken?.to === to ? taken.rows : undefined
}

/** The conversation with the partner whose chat id is `to`. */
export function useChat(to: string, isWelcome: boolean) {
  const onLapse = useLoginOnLapse()
  const outbox = useOutbox(to)
  /** Only responses that leave nothing out move it: the partner may have written just before an own message. */
  let completeUpTo = '0'

  /** The latest first. */
  const history: PagedList<ChatMessage> = usePagedList(async (page) => {
    const row = page > 1 ? PAGE_SIZE : FIRST_PAGE_SIZE
    const before = page > 1 ? history.rows.at(-1)?.id : undefined
    const request = takePreloaded(to) ?? getChatHistory({ to, before, row, new: isWelcome ? 1 : 0 })
    const rows = await request.catch(onLapse)
    outbox.forget(rows)
    const hasNextPage = rows.length >= row
    if (page > 1) return { rows, hasNextPage }
    completeUpTo = rows[0]?.id ?? '0'
    const sentSince = history.rows.filter(({ id }) => Number(id) > Number(completeUpTo))
    return { rows: [...sentSince, ...rows], hasNextPage }
  })

  const chatList = computed(() => history.rows.toReversed())

  function merge(arrived: ChatMessage[]): void {
    const added = arrived.filter(({ id }) => !history.rows.some((known) => known.id === id))
    if (!added.length) return
    history.rows = [...added, ...history.rows].sort((one, other) => Number(other.id) - Number(one.id))
    outbox.forget(added)
  }

  async function poll(): Promise<void> {
    // The first poll would otherwise hold back the frame with the first messages.
    await afterPaint()
    const arrived = await getNewChatMessages({ to, after: completeUpTo }).catch(onLapse)
    completeUpTo = arrived[0]?.id ?? completeUpTo
    merge(arrived)
  }

  const sendMessage = (content: string): void => outbox.send({ contentType: 'text', content })

  const chooseImg = useAction(async () => {
    const [picture] = await chooseImages({ count: 1, size: ['compressed'] })
    if (picture) outbox.send({ contentType: 'img', content: '', file: picture.path })
  })

  /** A message that the partner refuses would otherwise stay for ever. */
  const resendOrDiscard = useAction(async (key: string) => {
    const chosen = await choose({ entries: [t('im.resend'), t('im.delete')] })
    if (chosen === 0) outbox.resend(key)
    if (chosen === 1) outbox.forget([{ key }])
  })

  // Whoever logs in after a lapsed session must not see the last member's messages.
  watch(viewerId, (uid) => uid && history.page > 0 && history.restart())

  bus.on('chatMessageSent', (partner, message) => partner === to && merge([message]))
  onMemberLoad(() => history.reload())
  usePolling(POLL_MS, poll, { when: () => history.page > 0 && isMember() })

  return { history, chatList, unsent: outbox.unsent, resendOrDiscard, sendMessage, chooseImg }
}
