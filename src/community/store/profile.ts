/*
 * Holds the signed-in member's accounts, rights, share code, pictures and counters, and loads part
 * of them from the API. Each loader takes a watchSession test before its request and stores the
 * answer only while the token is still the same, so a late answer can't land in another session's
 * state. forgetProfile puts the fields back to their start. The refs are shallow: a change has to
 * replace the value, since a write inside it goes unnoticed.
 */
import { computed, shallowRef } from 'vue'
import { asRecords, asText } from '@/kit/data'
import { type AccountBindInfo, getBindAccount as askBindAccount, inviteCode } from '@/community/api/account'
import { getCartNumbers, getUserPower, readUserPower } from '@/community/api/members'
import { watchSession } from './sessionWatch'

export interface UserPicture {
  id: string
  path: string
}

/** What a profile's pages hand back to its editor. */
export interface ProfileChoice {
  list: unknown
}

/**
 * Shared by the start value and forgetProfile, so it must not be written to; its empty phone makes
 * hasBindPhone false.
 */
const noAccounts: AccountBindInfo = { phone: '', email: '', wechat: '', phone_enc: '', email_enc: '' }

/** What belongs to the signed-in member, besides the profile itself. */
export function profileState() {
  const accountBindInfo = shallowRef(noAccounts)
  const userPower = shallowRef(readUserPower({}))
  const shareCode = shallowRef('')
  const userImage = shallowRef<UserPicture[]>([])
  const schoolAdd = shallowRef<ProfileChoice>({ list: '' })
  const unitAdd = shallowRef<ProfileChoice>({ list: '' })
  const cartNumber = shallowRef(0)
  const goodsCount = shallowRef(0)

  function forgetProfile(): void {
    accountBindInfo.value = noAccounts
    userPower.value = readUserPower({})
    shareCode.value = ''
    userImage.value = []
    schoolAdd.value = { list: '' }
    unitAdd.value = { list: '' }
    cartNumber.value = 0
    goodsCount.value = 0
  }

  async function getBindAccount(): Promise<void> {
    // Taken before the request, because a test made after it would compare the new token with
    // itself.
    const isSameSession = watchSession()
    const accounts = await askBindAccount()
    if (isSameSession()) accountBindInfo.value = accounts
  }

  /** The member's rights and the code of their links. */
  async function getInfoConfig(): Promise<void> {
    const isSameSession = watchSession()
    // Without a code the rights still count.
    const [power, code] = await Promise.all([getUserPower(), inviteCode().catch(() => '')])
    // Both values are stored or dropped together. If getUserPower fails, Promise.all rejects and
    // neither changes.
    if (!isSameSession()) return
    userPower.value = power
    shareCode.value = code
  }

  function setUserImage(pictures: UserPicture[]): void {
    userImage.value = pictures
  }

  function getUserImage(my_picture: unknown): void {
    setUserImage(asRecords(my_picture).map(({ id, path }) => ({ id: asText(id), path: asText(path) })))
  }

  async function refreshCartNum(): Promise<void> {
    const isSameSession = watchSession()
    const { cart_num, book_num } = await getCartNumbers()
    if (!isSameSession()) return
    cartNumber.value = cart_num
    goodsCount.value = book_num
  }

  return {
    accountBindInfo,
    hasBindPhone: computed(() => accountBindInfo.value.phone !== ''),
    userPower,
    shareCode,
    userImage,
    schoolAdd,
    unitAdd,
    cartNumber,
    goodsCount,
    forgetProfile,
    getBindAccount,
    getInfoConfig,
    setUserImage,
    getUserImage,
    updateSchool: (choice: ProfileChoice) => void (schoolAdd.value = choice),
    updateUnit: (choice: ProfileChoice) => void (unitAdd.value = choice),
    refreshCartNum,
    getGoodsNum: refreshCartNum,
  }
}
