import type { PushSource } from '@/community/api/webhooks'

/** Ids are compared as numbers, because each list writes them in its own way. */
export const keyOf = ({ id }: PushSource): string => String(Number(id))

export const isAmong = (chosen: PushSource[], source: PushSource): boolean =>
  chosen.some((other) => keyOf(other) === keyOf(source))
