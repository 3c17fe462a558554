import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { getForumSend } from '@/community/api/boards'
import type { ForumClassEntry } from '@/community/api/records/forum'
import { draftRef, memberRef, setter, useLatestInSession } from '@/community/store'

export interface SelectedReward {
  /** "10000" stands for tokens. */
  id: string
  name: string
  score: string
  list?: DataRecord[]
}

/** The boards that the member can publish in, by class. */
export const useSections = defineStore('sections', () => {
  const sectionList = memberRef<ForumClassEntry[]>(() => [])
  const latest = useLatestInSession()

  async function getAllSectionList(): Promise<void> {
    const isLatest = latest.start()
    const sections = await getForumSend()
    if (isLatest()) sectionList.value = sections
  }

  return { sectionList, getAllSectionList }
})

/** The bounty that was picked for a question. */
export const usePickedReward = defineStore('pickedReward', () => {
  const selectedReward = draftRef<SelectedReward>(() => ({ id: '', name: '', score: '' }))

  return { selectedReward, updateSelectedReward: setter(selectedReward) }
})
