import { globalData } from '@/phone/core/globalData'
import { usePollingStore } from '@/phone/store/polling'
import { getCatalogues } from './api'

const RETRY_DELAY_MS = 10_000

/** Retries until the document catalogues have loaded, because manuals and help depend on them. */
export async function fetchInformationList(): Promise<void> {
  const catalogues = usePollingStore().appShow ? await getCatalogues().catch(() => undefined) : undefined
  if (catalogues) globalData.informationList = catalogues
  else setTimeout(fetchInformationList, RETRY_DELAY_MS)
}
