/*
 * Joins the separate parts of the shared state into one store. The session part is given two
 * hooks, through which it reaches the profile, messages and pages without importing them here.
 */
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { advertState } from './adverts'
import { boardState } from './boards'
import { useInit } from './init'
import { messageState } from './messages'
import { pageState } from './pages'
import { profileState } from './profile'
import { publishingState } from './publishing'
import { sessionState } from './session'

export { type InitConfig, useInit } from './init'
export type { LoginPayload, TemporaryLogin } from './session'
export type { EditContent, Goods, SelectedForum, SelectedReward, VideoPick } from './publishing'
export type { UserPicture } from './profile'

/** What several pages of the community share: the signed-in member first of all. */
export const useCommunity = defineStore('community', () => {
  const init = useInit()
  // The `forget` functions are taken out before the rest is spread, so they serve the session's
  // hook and don't become members of the store.
  const { forgetProfile, ...profile } = profileState()
  const { forgetMessages, ...messages } = messageState()
  const { forgetPages, ...pages } = pageState()

  const session = sessionState({
    forget() {
      forgetProfile()
      forgetMessages()
      forgetPages()
    },
    // Both loads run unawaited and their failures are swallowed, so neither can hold up or fail
    // the caller.
    load() {
      profile.getBindAccount().catch(() => {})
      profile.getInfoConfig().catch(() => {})
    },
  })

  // On equal names a later spread replaces an earlier member without notice, so names must differ
  // between the parts.
  return {
    basicConfig: computed(() => init.config),
    MembershipSetting: computed(() => {
      const { membership_is_open, membership_card_tag } = init.config
      return { membership_is_open, membership_card_tag }
    }),
    empowerList: computed(() => init.config.open_list),
    updateChannelConfig: init.updateInitConfig,
    ...session,
    ...profile,
    ...messages,
    ...pages,
    ...advertState(),
    ...boardState(),
    ...publishingState(),
  }
})
