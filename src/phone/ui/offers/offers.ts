import { asRecords, asText } from '@/kit/data'

/** The content of an `OfferPopup`: its picture, and the URL that identifies it. */
export interface Offer {
  src: string
  url: string
}

export function readOffers(data: unknown): Offer[] {
  return asRecords(data).map(({ src, url }) => ({ src: asText(src), url: asText(url) }))
}
