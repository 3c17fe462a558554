import { defineStore } from 'pinia'
import { computed, type FunctionalComponent, h, watch } from 'vue'
import { texts } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
import { isAppHidden } from '@/kit/system'
import { getUserPopup } from '@/community/api/members'
import { getMessageList, type PopupMessage, setReadOne } from '@/community/api/unreadMessages'
import { memberRef, setter, useInit, useSession } from '@/community/store'
import CommonMessage from '@/community/ui/messages/CommonMessage.vue'
import { messageRouteHandler } from '@/community/ui/messages/messageRoutes'

/** The banner covers the title bar. Its message can still be read among the notices. */
const SHOWN_FOR_MS = 8000
/** Whoever comes back after weeks sees the newest ones only. */
const MAX_SHOWN = 3

/** The ids of the messages that have been shown: an unread one may come again with every start. */
const SHOWN = 'shownMessages'
const shownIds = () => texts(webStorage.get(SHOWN))

/** The member's new messages, shown one after the other. */
export const useMessageBanner = defineStore('messageBanner', () => {
  const messages = memberRef<PopupMessage[]>(() => [])
  const index = memberRef(() => 0)

  const nowMessage = computed(() => messages.value.at(index.value))

  const changeNowMessage = setter(messages)
  const changeNowMessageIndex = setter(index)

  async function load(): Promise<void> {
    const init = useInit()
    if (!init.config.popup_all_set) return
    const session = useSession()
    const { uid } = session.userInfo
    // The phone may log in another rider meanwhile.
    const isSameMember = () => session.userInfo.uid === uid
    if (!init.isForViewer()) {
      const { user_popup } = init.config
      const isWanted = await getUserPopup()
      if (!isSameMember()) return
      // The member may have switched it meanwhile.
      if (init.config.user_popup === user_popup) init.setUserPopup(isWanted)
    }
    if (!init.config.user_popup) return
    const loaded = await getMessageList()
    if (!isSameMember()) return
    const shown = shownIds()
    const fresh = loaded.filter(({ id }) => !shown.includes(id)).slice(0, MAX_SHOWN)
    webStorage.set(
      SHOWN,
      loaded.filter((message) => !fresh.includes(message)).map(({ id }) => id),
    )
    changeNowMessage(fresh)
    changeNowMessageIndex(0)
  }

  function closeMessage(): void {
    const { id = '' } = nowMessage.value ?? {}
    if (id) webStorage.set(SHOWN, [...shownIds(), id])
    changeNowMessageIndex(index.value + 1)
  }

  function toMessageDetail(): void {
    const message = nowMessage.value
    closeMessage()
    if (!message) return
    setReadOne(message.id).catch(() => {})
    // The banner cuts long texts, and an invitation is answered among the notices.
    void messageRouteHandler(message, { url: '/user/message/sys-news' })
  }

  // Nobody sees it while the phone shows another of its pages.
  watch(
    () => !isAppHidden() && nowMessage.value,
    (message, _, onCleanup) => {
      if (!message) return
      const timer = setTimeout(closeMessage, SHOWN_FOR_MS)
      onCleanup(() => clearTimeout(timer))
    },
  )

  return { nowMessage, load, closeMessage, toMessageDetail }
})

/** Mounted once, above all pages. */
export const MessageBanner: FunctionalComponent = () => {
  const { nowMessage, toMessageDetail, closeMessage } = useMessageBanner()
  return h(CommonMessage, { message: nowMessage, onOpen: toMessageDetail, onClose: closeMessage })
}
