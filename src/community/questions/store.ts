import { defineStore } from 'pinia'
import { ownPicks, setter } from '@/community/store'

export interface SelectedReward {
  /** A type of points, or `TOKEN`. */
  id: string
  name: string
  /** "" without a bounty. */
  score: string
}

/** Carries a question's bounty between its editor and the bounty page. */
export const usePickedReward = defineStore('pickedReward', () => {
  const { newest: selectedReward, start } = ownPicks<SelectedReward>(() => ({ id: '', name: '', score: '' }))

  return { selectedReward, startReward: start, updateSelectedReward: setter(selectedReward) }
})
