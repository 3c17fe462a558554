import { asRecord, asRecords } from '@/kit/data'
import { BaseUrl } from '@/phone/core/baseUrl'
import { UserUtil } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { normalizeHelpioWorkOrder, type WorkOrder } from './model'

/** All of the rider's work orders, or those with one `processStatus`; 0 means all, too. */
export async function queryHelpioFeedback(searchType?: number): Promise<WorkOrder[]> {
  const visitorId = UserUtil.get()?.userId
  if (!visitorId) return []
  const { data } = await requestQuietly('POST', BaseUrl.queryHelpioFeedback, { visitorId, searchType })
  // The back-end may pass the platform's own envelope through.
  const { list } = asRecord(asRecord(data).data ?? data)
  return asRecords(list)
    .map((record) => normalizeHelpioWorkOrder(record))
    .filter(({ processStatus }) => !searchType || processStatus === searchType)
}
