/*
 * Keeps the list of boards for the editors, empty until `getAllSectionList` has been called. If
 * the request fails, the error goes to the caller and the old list stays.
 */
import { defineStore } from 'pinia'
import { getForumSend } from '@/community/api/boards'
import type { ForumClassEntry } from '@/community/api/records/forum'
import { memberRef, useLatestInSession } from '@/community/store'

/** The boards that the member can publish in, by class. */
export const useSections = defineStore('sections', () => {
  const sectionList = memberRef<ForumClassEntry[]>(() => [])
  const latest = useLatestInSession()

  async function getAllSectionList(): Promise<void> {
    // Taken before the request, so that a slow reply can't overwrite the list of a later call.
    const isLatest = latest.start()
    const sections = await getForumSend()
    if (isLatest()) sectionList.value = sections
  }

  return { sectionList, getAllSectionList }
})
