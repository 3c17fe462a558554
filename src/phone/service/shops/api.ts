/*
 * Fetches shops a page at a time and reads the rows with `readShop`.
 */
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { readShop, type ShopRecord } from './model'

interface ShopQuery {
  cityId?: string
  lat?: number
  lng?: number
  pageNum: number
  pageSize: number
}

export function queryShopList(query: ShopQuery): Promise<PageOfRows<ShopRecord>> {
  return requestQuietly('POST', BaseUrl.queryShopList, query).then(pageOf(readShop))
}

/**
 * Sends one request with page size 0 and returns its rows; no second page is fetched.
 */
export async function getAllShops(): Promise<ShopRecord[]> {
  return (await queryShopList({ pageNum: 1, pageSize: 0 })).rows
}
