import type { DataRecord } from '@/kit/data'
import { delay } from '@/kit/delay'
import { loadingHider, showLoading } from '@/kit/feedback'
import { type RouteOptions, whileHere } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { buildCustomerServiceUrl } from './customerService'
import { CUSTOMER_SERVICE, type MenuRow } from './useMenu'

/** Taps are ignored while the chat's page slides in. */
const CHAT_LOCK_MS = 800

export function useMenuTaps(currentCar: () => DataRecord) {
  /** Passes the tapped row to the opened page. */
  async function openRow(
    { leftIcon: _, ...transmitData }: MenuRow,
    { query = { fieldCode: transmitData.fieldCode } }: RouteOptions = {},
  ): Promise<void> {
    if (transmitData.routerSrc) await open(transmitData.routerSrc, { query, messages: { transmitData } })
  }

  const openCustomerService = useAction(async (row: MenuRow) => {
    showLoading(t('app.loading'))
    const url = await whileHere(buildCustomerServiceUrl(currentCar())).finally(loadingHider())
    const query = { url, title: row.fieldName }
    await openRow({ ...row, routerSrc: '/pages/webview/webview' }, { query })
    await delay(CHAT_LOCK_MS)
  })

  function clickFormInfoItem(row: MenuRow): void {
    if (row.isLogin && !UserUtil.isLogin(true)) return
    void (row.fieldCode === CUSTOMER_SERVICE ? openCustomerService(row) : openRow(row))
  }

  return { clickFormInfoItem }
}
