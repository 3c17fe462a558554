import { ref, watch, type Ref } from 'vue'
import { isUnanswered } from '@/kit/failure'
import { useRecord } from '@/kit/state'
import { getInviteCodeUser } from '@/community/api/logins'
import { INVITE_CODE_LENGTH } from '../model'

/** The member behind the code in a field. Its `data` is set only while the field holds an accepted code. */
export function useInviter(code: Ref<string>) {
  /** The lookup got no answer, which says nothing about the code. */
  const canRetry = ref(false)

  const inviter = useRecord(async () => {
    const asked = code.value
    canRetry.value = false
    if (asked.length !== INVITE_CODE_LENGTH) return undefined
    return getInviteCodeUser(asked).catch((reason: unknown) => {
      if (asked === code.value) canRetry.value = isUnanswered(reason)
      throw reason
    })
  })
  watch(code, () => inviter.restart(), { immediate: true, flush: 'sync' })

  return { inviter, canRetry }
}
