import { reactive, shallowRef } from 'vue'
import { parseJson } from '@/kit/data'
import { useChannel, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { historyBack, useWayBack } from '@/community/core/navigation/back'
import {
  type Department,
  entriesOf,
  keyOf,
  type Member,
  type People,
  readDepartments,
  readMembers,
  without,
} from './model'

/** A list from the query. Some openers encode it once more, but a "%" in a nickname is no sign of that. */
function parseList(given = ''): unknown {
  try {
    return parseJson(given) ?? parseJson(decodeURIComponent(given))
  } catch {
    return []
  }
}

/**
 * What is ticked in a picker of people. It starts from the query. Once confirmed it goes to the opener, or to `submit`
 * if that is given.
 */
export function useChoice(submit?: (people: People) => Promise<void>) {
  const { query } = usePage()
  const channel = useChannel<'/user/publish/area-select'>()
  const people = shallowRef<People>({
    users: readMembers(parseList(query.user)),
    departments: readDepartments(parseList(query.department)),
  })

  const has = (entry: Member | Department): boolean =>
    entriesOf(people.value).some(({ key }) => key === keyOf(entry))
  const remove = (key: string): void => void (people.value = without(people.value, key))

  function toggle(entry: Member | Department): void {
    if (has(entry)) return remove(keyOf(entry))
    const { users, departments } = people.value
    people.value = {
      users: [...users, ...readMembers([entry])],
      departments: 'uid' in entry ? departments : [...departments, entry],
    }
  }

  const confirm = useAction(async () => {
    if (submit) return submit(people.value)
    channel.emit('chosen', people.value)
    await historyBack()
  })

  useWayBack()

  return reactive({ people, has, toggle, remove, confirm: () => confirm() })
}

export type Choice = ReturnType<typeof useChoice>
