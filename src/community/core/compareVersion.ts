import { compareVersion as orderOf } from '@/kit/compareVersion'

/**
 * Returns 1 if the first version is newer, otherwise -1.
 * @public
 */
export function compareVersion(first: string, second: string): 1 | -1 {
  return orderOf(first, second) === 1 ? 1 : -1
}
