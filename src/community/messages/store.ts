/*
 * Keeps ids and titles of picked channels and boards in four separate lists, with a toggler for
 * each and one function that empties them all. Nothing here ties an id to its title, so a caller
 * has to toggle both for one pick.
 */
import { defineStore } from 'pinia'
import { memberRef, toggler } from '@/community/store'

/**
 * Returns a new array at each call, so the lists never share one.
 */
const none = (): string[] => []

/** The channels and boards that are picked for a push subscription. */
export const useSubscriptionChoice = defineStore('subscriptionChoice', () => {
  const messageChooseChannelId = memberRef(none)
  const messageChooseChannelTitle = memberRef(none)
  const messageChooseForumId = memberRef(none)
  const messageChooseForumTitle = memberRef(none)

  function clearMessageChoose(): void {
    messageChooseChannelId.value = []
    messageChooseChannelTitle.value = []
    messageChooseForumId.value = []
    messageChooseForumTitle.value = []
  }

  return {
    messageChooseChannelId,
    messageChooseChannelTitle,
    messageChooseForumId,
    messageChooseForumTitle,
    updateChooseChannelId: toggler(messageChooseChannelId),
    updateChooseChannelTitle: toggler(messageChooseChannelTitle),
    updateChooseForumlId: toggler(messageChooseForumId),
    updateChooseForumTitle: toggler(messageChooseForumTitle),
    clearMessageChoose,
  }
})
