/*
 * Loads the viewer's message counts and keeps the lines, the unread total and a chat greeting in
 * step with them. A reload fills `counts`; the watcher then merges the data into `lines` and hands
 * the total to the unread store. Reloads start when the page shows, when the viewer changes and
 * after everything was marked read.
 */
import { computed, ref, watch } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { onShow, usePageTimer } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { createChat } from '@/community/api/members'
import { readAllMessage } from '@/community/api/messages'
import { getIndexMessageInfo, readCounts } from '@/community/api/unreadMessages'
import { onLaunched } from '@/community/core/launched'
import { open } from '@/community/core/routes'
import { useInit, useUnread } from '@/community/store'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { isViewer, viewerId } from '@/community/ui/viewer'
import { linesOf } from './model'

/** Lets the page that was just left finish marking its messages read. */
const REFRESH_DELAY_MS = 300

export function useMessageTab() {
  const init = useInit()
  const unread = useUnread()
  const { after } = usePageTimer()
  // Without a viewer the record loads undefined and sends no request.
  const counts = useRecord(async () => (viewerId() ? getIndexMessageInfo() : undefined), { quiet: true })
  const lines = ref(linesOf(readCounts({})))
  /** Why nothing is known of the messages yet. */
  const failure = computed(() => (counts.data ? undefined : counts.failure))

  // Offered only if the message names a user other than the viewer and chat is both granted and
  // switched on.
  const greeting = computed(() => {
    const { message_register } = counts.data ?? {}
    const uid = message_register?.user.uid
    const isDue = uid && !isViewer(uid) && init.getHaveEmpower('im') && init.config.im_open
    return isDue ? message_register : undefined
  })

  const setAllMessageRead = useAction(async () => {
    if (failure.value !== undefined) return toast(failure.value)
    if (!Object.values(lines.value).some(({ isUnread }) => isUnread)) return toast(t('inbox.nothingUnread'))
    if (!(await confirm({ content: t('inbox.askReadAll') }))) return
    await spinUntil(readAllMessage())
    // Clears the marks and the total at once, so they don't wait for the reload below.
    for (const line of Object.values(lines.value)) line.isUnread = false
    unread.setMessageCount(0)
    void counts.reload()
  })

  const navToChat = useAction(async ({ uid, nickname }: { uid: string; nickname: string }) => {
    const { to_uid_im } = await withSpinner(createChat(uid))
    await open('/packageA/im/chat', { query: { id: to_uid_im, uname: nickname, new: 1, uid } })
  })

  watch(
    () => counts.data,
    (data) => {
      // The current lines go in as the earlier ones, so interactions keep their text; without data
      // everything starts again from empty lines.
      lines.value = data ? linesOf(data, lines.value) : linesOf(readCounts({}))
      if (data) unread.setMessageCount(data.message_count)
    },
  )
  watch(viewerId, () => counts.restart())
  onShow(async () => {
    await onLaunched
    // The first load starts without the delay, since there are no counts to show yet.
    after(counts.data ? REFRESH_DELAY_MS : 0, () => void counts.reload())
  })

  return { lines, failure, greeting, setAllMessageRead, navToChat }
}
