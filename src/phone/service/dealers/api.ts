import { record, text } from '@/kit/fields'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { settings } from '@/phone/core/settings'
import { getUuid, setSign } from '@/phone/core/signing'

export type DealerRecord = ReturnType<typeof readDealer>
const readDealer = record({
  id: text,
  title: text,
  province: text,
  city: text,
  district: text,
  address: text,
  mobile: text,
})

/** Every dealer of the country. The dealer back-end checks a signature, and expects its key in the form as well. */
export function preSaleShopList(near?: { lat: number; lng: number }): Promise<DealerRecord[]> {
  const values = {
    dmsKey: 'tspService',
    timeStamp: String(Math.round(Date.now() / 1000)),
    nonceStr: getUuid(32),
    status: '2',
    page: '1',
    size: '2000000',
    ...near,
  }
  const form = { ...values, dmsSecret: settings.dealerKey, sign: setSign(values, settings.dealerKey) }
  return requestQuietly('POST_FORM', BaseUrl.preSaleShopList, form).then(rowsOf(readDealer))
}
