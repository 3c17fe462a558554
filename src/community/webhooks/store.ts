/*
 * Shares the picked channels and boards between the subscription form and its pickers. Entries are
 * toggled by their numeric id, so two boards of one name stay apart.
 */
import { defineStore } from 'pinia'
import type { PushSource } from '@/community/api/webhooks'
import { ownPicks, toggler } from '@/community/store'
import { keyOf } from './model'

/** The channels and boards of the subscription that is being edited, which the pickers change. */
export const useSubscriptionChoice = defineStore('subscriptionChoice', () => {
  const { newest: channels, start: startChannels } = ownPicks<PushSource[]>(() => [])
  const { newest: boards, start: startBoards } = ownPicks<PushSource[]>(() => [])

  function clearMessageChoose(): void {
    channels.value = []
    boards.value = []
  }

  return {
    channels,
    boards,
    chooseChannel: toggler(channels, keyOf),
    chooseForum: toggler(boards, keyOf),
    clearMessageChoose,
    // Starts both lists for a newly opened form and returns their refs, which the form fills
    // itself.
    start: () => ({ channels: startChannels(), boards: startBoards() }),
  }
})
