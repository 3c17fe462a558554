import { computed, shallowRef } from 'vue'
import { webStorage } from '@/kit/storage'
import { getIndexMessageInfo, type PopupMessage } from '@/community/api/messages'
import { watchSession } from './sessionWatch'

/** What the member hasn't read, and the messages that show in a banner. */
export function messageState() {
  const messageCount = shallowRef(0)
  const nowMessageList = shallowRef<PopupMessage[]>([])
  const nowMessageIndex = shallowRef(0)

  function forgetMessages(): void {
    messageCount.value = 0
    nowMessageList.value = []
    nowMessageIndex.value = 0
  }

  async function getMessage(): Promise<void> {
    if (!webStorage.get('token')) return
    const isSameSession = watchSession()
    const { message_count } = await getIndexMessageInfo()
    if (isSameSession()) messageCount.value = message_count
  }

  return {
    messageCount,
    nowMessageList,
    nowMessageIndex,
    nowMessage: computed(() => nowMessageList.value[nowMessageIndex.value]),
    forgetMessages,
    getMessage,
    /** For timers and for pages that show: a failure leaves the count as it is. */
    refreshMsg: () => getMessage().catch(() => {}),
    changeNowMessage: (messages: PopupMessage[]) => void (nowMessageList.value = messages),
    changeNowMessageIndex: (index: number) => void (nowMessageIndex.value = index),
  }
}
