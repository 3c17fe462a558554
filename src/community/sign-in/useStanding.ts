import { computed, reactive, watch } from 'vue'
import { number, record } from '@/kit/fields'
import { useRecord } from '@/kit/state'
import { gradeFields, jftype, userGrade, weekSign } from '@/community/api/signIn'
import { requestCache } from '@/community/core/http'
import { useSession } from '@/community/store'
import { balancesOf, readBalances, readSignDays, type Week } from './model'

/** A value that shows from the cache until it has loaded. The cache ends with the session. */
function cachedValue<Value>(key: string, read: (stored: unknown) => Value, loaded: () => Value | undefined) {
  const stored = requestCache.get(key)
  watch(loaded, (value) => value !== undefined && requestCache.put(key, value))
  return computed(() => loaded() ?? (stored === '' ? undefined : read(stored)))
}

async function loadWeek(): Promise<Week> {
  const { sign_list, sign_count } = await weekSign()
  return {
    signnum: sign_list.map(({ sign }, index) => ({ issign: sign, day: index + 1 })),
    signday: sign_count,
  }
}

/** Where the member stands: this week's sign-ins, their balances and their level. */
export function useStanding() {
  const session = useSession()
  const week = useRecord(loadWeek, { quiet: true })
  const kinds = useRecord(jftype, { quiet: true })
  const level = useRecord(userGrade, { quiet: true })

  const signnum = cachedValue('signnum', readSignDays, () => week.data?.signnum)
  const signday = cachedValue('signday', number, () => week.data?.signday)
  const userjifen = cachedValue(
    'userjifen',
    readBalances,
    () => kinds.data && balancesOf(kinds.data, session.userInfo),
  )
  const grade = cachedValue('grade', record(gradeFields), () => level.data)

  async function reload(): Promise<void> {
    // The level follows from the experience, so it is asked for once the member's record is fresh.
    await Promise.all([week.reload(), kinds.reload(), session.updateUserInfo().then(level.reload)])
  }

  return reactive({
    signnum,
    signday,
    userjifen,
    grade,
    isKnown: computed(() => Boolean(signnum.value ?? userjifen.value ?? grade.value)),
    failure: computed(() => week.failure),
    remedy: computed(() => week.remedy),
    reload,
  })
}
