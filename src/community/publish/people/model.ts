import { asRecords } from '@/kit/data'
import { text } from '@/kit/fields'
import { id } from '@/community/api/records/kinds'
import type { Mentions } from '@/community/ui/inputs/mentions'

/** Members and departments that are mentioned, or that may see a post. */
export type People = Mentions
export type Member = People['users'][number]
export type Department = People['departments'][number]

export const readMembers = (value: unknown): Member[] =>
  asRecords(value)
    .map(({ uid, nickname }) => ({ uid: id(uid), nickname: text(nickname) }))
    .filter(({ uid }) => uid)

/** A stored post names its departments in `dep_name`. */
export const readDepartments = (value: unknown): Department[] =>
  asRecords(value)
    .map((department) => ({ id: id(department.id), name: text(department.name || department.dep_name) }))
    .filter((department) => department.id)

const WHOLE_BOARD_UID = '-1'

export const isWholeBoard = ({ uid }: Member): boolean => uid === WHOLE_BOARD_UID

/** The mention of all members of a board, which stands alone. */
export const wholeBoard = (nickname: string): People => ({
  users: [{ uid: WHOLE_BOARD_UID, nickname }],
  departments: [],
})

/** Unique among both members and departments; names are not. */
export const keyOf = (entry: Member | Department): string =>
  'uid' in entry ? `member:${entry.uid}` : `department:${entry.id}`

/** Departments first, as chips show them. */
export function entriesOf({ users, departments }: People): { key: string; name: string }[] {
  return [...departments, ...users].map((entry) => ({
    key: keyOf(entry),
    name: 'uid' in entry ? entry.nickname : entry.name,
  }))
}

export const without = ({ users, departments }: People, key: string): People => ({
  users: users.filter((user) => keyOf(user) !== key),
  departments: departments.filter((department) => keyOf(department) !== key),
})
