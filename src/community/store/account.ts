import { defineStore } from 'pinia'
import { computed } from 'vue'
import { type AccountBindInfo, getBindAccount as fetchBindAccount, inviteCode } from '@/community/api/account'
import { getUserPower, readUserPower } from '@/community/api/members'
import { memberRef, useLatestInSession } from './memberState'

const noAccounts = (): AccountBindInfo => ({ phone: '', email: '', wechat: '', phone_enc: '', email_enc: '' })

/** The signed-in member's bound accounts, rights and share code. Loaded at every login. */
export const useAccount = defineStore('account', () => {
  const accountBindInfo = memberRef(noAccounts)
  const userPower = memberRef(() => readUserPower({}))
  /** Appended to the links that the member shares. */
  const shareCode = memberRef(() => '')
  const latestAccounts = useLatestInSession()
  const latestRights = useLatestInSession()

  const hasBindPhone = computed(() => accountBindInfo.value.phone !== '')

  async function getBindAccount(): Promise<void> {
    const isLatest = latestAccounts.start()
    const accounts = await fetchBindAccount()
    if (isLatest()) accountBindInfo.value = accounts
  }

  /** Loads the rights and the share code. The rights neither wait for the code nor depend on it. */
  async function getInfoConfig(): Promise<void> {
    const isLatest = latestRights.start()
    const loadingCode = inviteCode().catch(() => '')
    const power = await getUserPower()
    if (isLatest()) userPower.value = power
    const code = await loadingCode
    if (isLatest()) shareCode.value = code
  }

  return { accountBindInfo, hasBindPhone, userPower, shareCode, getBindAccount, getInfoConfig }
})
