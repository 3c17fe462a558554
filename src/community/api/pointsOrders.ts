import { records, text } from '@/kit/fields'
import { dataOf, http } from '@/community/core/http'

const traces = records({ AcceptTime: text, AcceptStation: text })

/** A parcel's way, the oldest step first. Empty if the carrier doesn't know the parcel. */
export const getLogistics = (ShipperCode: string, order_sn: string) =>
  http
    .get('/shopapi/auth_api/getMessage', { ShipperCode, order_sn })
    .then(dataOf(({ Success, Traces }) => (Success === true ? traces(Traces) : [])))
