/*
 * Holds what the back-end knows about the signed-in member beyond the user record. Each loader
 * takes a check from its `start()` before the request and writes only if that check still holds
 * afterwards, so an overtaken answer can't replace a newer one.
 */
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { type AccountBindInfo, getBindAccount as fetchBindAccount, inviteCode } from '@/community/api/account'
import { getUserPower, readUserPower } from '@/community/api/members'
import { Refused } from '@/community/core/http'
import { memberRef, useLatestInSession } from './memberState'

const noAccounts = (): AccountBindInfo => ({ phone: '', email: '', wechat: '', phone_enc: '', email_enc: '' })

/** The signed-in member's bound accounts, rights and share code. Loaded at every login. */
export const useAccount = defineStore('account', () => {
  const accountBindInfo = memberRef(noAccounts)
  const userPower = memberRef(() => readUserPower({}))
  /** False until the back-end has answered: the member may have rights all the same. */
  const isPowerKnown = memberRef(() => false)
  /** Appended to the links that the member shares. */
  const shareCode = memberRef(() => '')
  // One tracker for each request: with a shared one, loading the rights would make a pending
  // answer about the accounts look outdated.
  const latestAccounts = useLatestInSession()
  const latestRights = useLatestInSession()
  const latestCode = useLatestInSession()

  const hasBindPhone = computed(() => accountBindInfo.value.phone !== '')

  async function getBindAccount(): Promise<void> {
    const isLatest = latestAccounts.start()
    const accounts = await fetchBindAccount()
    if (isLatest()) accountBindInfo.value = accounts
  }

  async function getInfoConfig(): Promise<void> {
    const isLatest = latestRights.start()
    // A refusal is an answer too: it gives the default rights and makes them known. Other failures
    // are thrown on, and leave both the rights and `isPowerKnown` as they were.
    const power = await getUserPower().catch((reason: unknown) => {
      if (reason instanceof Refused) return readUserPower({})
      throw reason
    })
    // Both values are set after this check, so `isPowerKnown` never turns true for rights that
    // were discarded.
    if (!isLatest()) return
    userPower.value = power
    isPowerKnown.value = true
  }

  async function getShareCode(): Promise<void> {
    const isLatest = latestCode.start()
    const code = await inviteCode()
    if (isLatest()) shareCode.value = code
  }

  return {
    accountBindInfo,
    hasBindPhone,
    userPower,
    isPowerKnown,
    shareCode,
    getBindAccount,
    getInfoConfig,
    getShareCode,
  }
})
