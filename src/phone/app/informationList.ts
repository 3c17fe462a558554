import { asRecords, asText, type DataRecord } from '@/kit/data'
import { type AppGlobalData, getApp } from '@/phone/core/app'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { usePollingStore } from '@/phone/store/polling'

type Catalogues = NonNullable<AppGlobalData['informationList']>

const RETRY = 10_000

/** Manuals and help wait for the document catalogues, so this asks until the back-end has named them. */
export async function fetchInformationList(): Promise<void> {
  const catalogues = usePollingStore().appShow ? await getCatalogues().catch(() => undefined) : undefined
  if (catalogues) getApp().globalData.informationList = catalogues
  else setTimeout(fetchInformationList, RETRY)
}

async function getCatalogues(): Promise<Catalogues> {
  const { data } = await ask('POST', BaseUrl.getCatalogTree)
  return asRecords(data).flatMap(withChildren)
}

function withChildren({ catalogNo, uuid, children }: DataRecord): Catalogues {
  return [{ catalogNo: asText(catalogNo), uuid: asText(uuid) }, ...asRecords(children).flatMap(withChildren)]
}
