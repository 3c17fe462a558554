import { defineStore } from 'pinia'
import { draftRef, setter } from '@/community/store'

export interface SelectedReward {
  /** A type of points, or `TOKEN`. */
  id: string
  name: string
  /** "" without a bounty. */
  score: string
}

/** Carries a question's bounty between its editor and the bounty page. */
export const usePickedReward = defineStore('pickedReward', () => {
  const selectedReward = draftRef<SelectedReward>(() => ({ id: '', name: '', score: '' }))

  return { selectedReward, updateSelectedReward: setter(selectedReward) }
})
