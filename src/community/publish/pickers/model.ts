import { type BoardClass, getForumClassList } from '@/community/api/boards'
import type { ForumClassEntry } from '@/community/api/records/forum'
import { Refused } from '@/community/core/http'
import { accepts, type Kind } from '../kinds'

export const holds = ({ child_list }: ForumClassEntry, fid: string): boolean =>
  child_list.some(({ id }) => id === fid)

/** The joined boards that accept the kind. The group of the board that was picked last comes first, renamed. */
export function groupsToPublishIn(
  groups: ForumClassEntry[],
  kind: Kind | undefined,
  last: { fid: string; heading: string },
): ForumClassEntry[] {
  const usable = groups
    .map((group) => ({
      ...group,
      child_list: group.child_list.filter((board) => board.is_follow && accepts(board, kind)),
    }))
    .filter(({ child_list }) => child_list.length)
  const recent = usable.find((group) => holds(group, last.fid))
  return recent ? [{ ...recent, name: last.heading }, ...usable.filter((group) => group !== recent)] : usable
}

/** The back-end refuses to list the classes of a board that has none. */
export async function hasClasses(fid: string): Promise<boolean> {
  try {
    return fid !== '' && (await getForumClassList(fid)).length > 0
  } catch (reason) {
    if (reason instanceof Refused) return false
    throw reason
  }
}

/** A board's classes, led by the general one. That is as anonymous as the board, unless the classes decide. */
export function withGeneralClass(
  classes: BoardClass[],
  name: string,
  isBoardAnonymous: boolean,
): BoardClass[] {
  const is_anonymous = isBoardAnonymous && !classes[0]?.is_anonymous_choose
  return [{ id: '0', name, is_anonymous, is_anonymous_choose: false }, ...classes]
}
