/*
 * Builds the tabs of the task page, each with its own list that loads separately. Which tabs show
 * depends on the member's age and on what the optional lists turned out to hold, so `tabs` and
 * `current` are computed again as answers arrive.
 */
import { computed, reactive, ref } from 'vue'
import { number } from '@/kit/fields'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { renWu, type TaskRecord } from '@/community/api/signIn'
import { requestCache } from '@/community/core/http'
import { useSession } from '@/community/store'
import { isListed, isNewcomer, TaskKind } from './model'

export interface TaskTab {
  id: number
  /** A text key. */
  name: string
  list: LoadedRecord<TaskRecord[]>
}

/** These have a tab only while they hold a task. */
const OPTIONAL_KINDS: number[] = [TaskKind.weekly, TaskKind.advanced]

const useTab = (id: number, name: string): TaskTab => ({
  id,
  name,
  list: useRecord(async () => (await renWu(id)).filter(isListed), { quiet: true }),
})

export function useTasks() {
  const session = useSession()
  const daily = useTab(TaskKind.daily, 'signIn.daily')
  const all = [
    daily,
    useTab(TaskKind.weekly, 'signIn.weekly'),
    useTab(TaskKind.newcomer, 'signIn.newcomer'),
    useTab(TaskKind.advanced, 'signIn.advanced'),
  ]
  const selectedId = ref(daily.id)

  function hasTab({ id, list }: TaskTab): boolean {
    // Decided by the registration time alone, even if the list is empty. The cached time stands in
    // while the session has none.
    if (id === TaskKind.newcomer)
      return isNewcomer(session.userInfo.add_time || number(requestCache.get('add_time')))
    // An optional list that hasn't loaded has no length, and `undefined !== 0` keeps its tab. Only
    // a loaded, empty list removes it.
    return !OPTIONAL_KINDS.includes(id) || list.data?.length !== 0
  }

  const tabs = computed(() => all.filter(hasTab))
  // If the selected tab disappears, the daily one takes over, but `selectedId` stays as it was.
  const current = computed(() => tabs.value.find(({ id }) => id === selectedId.value) ?? daily)

  function select({ id, list }: TaskTab): void {
    selectedId.value = id
    void list.reload()
  }

  /** Loads the selected tab, and those of which it isn't known yet whether they hold a task. */
  async function reload(): Promise<void> {
    const { add_time } = session.userInfo
    if (add_time) requestCache.put('add_time', add_time)
    // With the daily tab selected, the first call loads daily, weekly and advanced; the newcomer
    // list waits until it is selected. An empty array is truthy, so a list known to be empty isn't
    // asked for again.
    const due = all.filter(
      ({ id, list }) => id === current.value.id || (OPTIONAL_KINDS.includes(id) && !list.data),
    )
    await Promise.all(due.map(({ list }) => list.reload()))
  }

  return reactive({ tabs, current, select, reload })
}
