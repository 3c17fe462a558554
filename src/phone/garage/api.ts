/*
 * Loads one page of the vehicles bound to the current user, read as `CarBaseInfo` rows. Without a
 * stored user, `bindUserId` is undefined.
 */
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf, UserUtil } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type CarBaseInfo, readCarBaseInfo } from '@/phone/core/vehicleRecords'

export function getCars(pageNum: number, pageSize: number): Promise<PageOfRows<CarBaseInfo>> {
  const query = { pageNum, pageSize, bindUserId: UserUtil.get()?.userId }
  return requestQuietly('POST', BaseUrl.getCarList, query).then(pageOf(readCarBaseInfo))
}
