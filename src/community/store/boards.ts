/*
 * Creates the board part of the community store, which spreads the returned members into its own.
 * Their names are therefore the store's names, and renaming one here changes it for the store's
 * users. The loaders replace a whole value once the request succeeds, so a failure keeps the
 * previous one.
 */
import { shallowRef } from 'vue'
import { getForumSend } from '@/community/api/boards'
import { type ForbiddenSetting, getBanTimeAndReason } from '@/community/api/moderation'
import type { ForumClassEntry } from '@/community/api/records/forum'
import { picked } from './slot'

/** Boards to choose from, and what moderators and subscriptions choose. */
export function boardState() {
  const sectionList = shallowRef<ForumClassEntry[]>([])
  // Separate from the value of the same name in `useBanSettings`; updating one leaves the other
  // unchanged.
  const getForbiddenSetting = shallowRef<ForbiddenSetting>({ reason: [], time: [] })

  const [messageChooseChannelId, updateChooseChannelId] = picked<string>(String)
  const [messageChooseChannelTitle, updateChooseChannelTitle] = picked<string>(String)
  const [messageChooseForumId, updateChooseForumlId] = picked<string>(String)
  const [messageChooseForumTitle, updateChooseForumTitle] = picked<string>(String)

  async function getAllSectionList(): Promise<void> {
    sectionList.value = await getForumSend()
  }

  async function updateForbiddenSetting(): Promise<void> {
    getForbiddenSetting.value = await getBanTimeAndReason()
  }

  // Ids and titles are held apart, so all four are cleared together, or a title could outlive its
  // id.
  function clearMessageChoose(): void {
    updateChooseChannelId([])
    updateChooseChannelTitle([])
    updateChooseForumlId([])
    updateChooseForumTitle([])
  }

  return {
    sectionList,
    getForbiddenSetting,
    messageChooseChannelId,
    messageChooseChannelTitle,
    messageChooseForumId,
    messageChooseForumTitle,
    getAllSectionList,
    updateForbiddenSetting,
    updateChooseChannelId,
    updateChooseChannelTitle,
    updateChooseForumlId,
    updateChooseForumTitle,
    clearMessageChoose,
  }
}
