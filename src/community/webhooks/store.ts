import { defineStore } from 'pinia'
import type { PushSource } from '@/community/api/webhooks'
import { draftRef, toggler } from '@/community/store'
import { keyOf } from './model'

/** The channels and boards of the subscription that is being edited, which the pickers change. */
export const useSubscriptionChoice = defineStore('subscriptionChoice', () => {
  const channels = draftRef<PushSource[]>(() => [])
  const boards = draftRef<PushSource[]>(() => [])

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
  }
})
