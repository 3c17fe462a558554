import { asRecords, asText } from '@/kit/data'

/** What an `OfferPopup` invites to: its picture, and the address that it is known by. */
export interface Offer {
  src: string
  url: string
}

export function readOffers(data: unknown): Offer[] {
  return asRecords(data).map(({ src, url }) => ({ src: asText(src), url: asText(url) }))
}
