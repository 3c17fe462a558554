import { compareVersion as orderOf } from '@/kit/compareVersion'

/** 1 when the first version is the newer one, else -1. */
export function compareVersion(first: string, second: string): 1 | -1 {
  return orderOf(first, second) === 1 ? 1 : -1
}
