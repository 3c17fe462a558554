import { ref, shallowRef } from 'vue'
import { asNumber } from '@/kit/data'
import { hasOpenLayer } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { getForumDetail } from '@/community/api/boards'
import type { ForumRecord } from '@/community/api/records/forum'
import { useDelay } from '@/community/ui/page/delay'
import { isMember } from '@/community/ui/viewer'

/** Holds the time of the last prompt. */
const STORAGE_KEY = 'postTime'
const PROMPT_DELAY_MS = 3000
const QUIET_MS = 7_200_000

/** Invites a guest to join the post's board, or else to follow its author: once in two hours at most. */
export function useGuestPrompt(boardId: string) {
  const isShown = ref(false)
  const board = shallowRef<ForumRecord>()
  const delay = useDelay()

  async function initPopup(): Promise<void> {
    const now = Date.now()
    if (isMember() || Math.abs(now - asNumber(webStorage.get(STORAGE_KEY))) <= QUIET_MS) return
    if (boardId) board.value ??= (await getForumDetail(boardId)).forum
    // It would cover what the guest has opened meanwhile.
    if (hasOpenLayer()) return promptLater()
    webStorage.set(STORAGE_KEY, now)
    isShown.value = true
  }

  // If the board fails to load, the next post tries again.
  const promptLater = () => delay(PROMPT_DELAY_MS, () => initPopup().catch(() => {}))

  promptLater()
  return { isShown, board }
}
