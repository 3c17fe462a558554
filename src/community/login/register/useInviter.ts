import { watch, type Ref } from 'vue'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { getInviteCodeUser, type InviterInfo } from '@/community/api/logins'
import { INVITE_CODE_LENGTH } from '../model'

/** The member behind the code in a field. Its `data` is set only while the field holds an accepted code. */
export function useInviter(code: Ref<string>): LoadedRecord<InviterInfo | undefined> {
  const inviter = useRecord(async () =>
    code.value.length === INVITE_CODE_LENGTH ? getInviteCodeUser(code.value) : undefined,
  )
  watch(code, () => inviter.restart(), { immediate: true, flush: 'sync' })
  return inviter
}
