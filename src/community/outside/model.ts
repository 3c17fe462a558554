import { webAddress } from '@/kit/webAddress'

/** Only a whole http(s) address counts: a relative one would show our own pages. */
export const outsideAddress = (url: string): string | undefined =>
  /^https?:\/\//i.test(url) ? webAddress(url) : undefined
