import { asRecord, parseJson } from '@/kit/data'
import { localTexts } from '@/kit/storage'
import { viewerId } from '../viewer'

/** Outside the community's storage, which a logout and "Clear cache" empty: a member would pay twice. */
const STORAGE_KEY = 'unsettledOrders'

/** What is known of the viewer's payment whose outcome isn't, for the next try, in whatever tab. */
export function unsettled(name: string) {
  const payment = `${viewerId()} ${name}`
  const payments = () => asRecord(parseJson(localTexts.get(STORAGE_KEY) ?? ''))

  return {
    read: (): unknown => payments()[payment],
    write: (known?: unknown) =>
      void localTexts.set(STORAGE_KEY, JSON.stringify({ ...payments(), [payment]: known })),
  }
}
