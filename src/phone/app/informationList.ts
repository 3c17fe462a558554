import { asRecords, asText, type DataRecord } from '@/kit/data'
import { type AppGlobalData, getApp } from '@/phone/core/app'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request } from '@/phone/core/http'
import { useHome } from '@/phone/store/home'

type Catalogues = NonNullable<AppGlobalData['informationList']>

const RETRY = 10_000

/** Manuals and help wait for the document catalogues, so this asks until the back-end has named them. */
export async function fetchInformationList(): Promise<void> {
  const catalogues = useHome().appShow ? await getCatalogues().catch(() => undefined) : undefined
  if (catalogues) getApp().globalData.informationList = catalogues
  else setTimeout(fetchInformationList, RETRY)
}

async function getCatalogues(): Promise<Catalogues> {
  const { data } = await request({ url: BaseUrl.getCatalogTree, method: 'POST', showLoading: false })
  return asRecords(data).flatMap(withChildren)
}

function withChildren({ catalogNo, uuid, children }: DataRecord): Catalogues {
  return [{ catalogNo: asText(catalogNo), uuid: asText(uuid) }, ...asRecords(children).flatMap(withChildren)]
}
