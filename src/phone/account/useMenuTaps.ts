import type { DataRecord } from '@/kit/data'
import { open } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { buildCustomerServiceUrl } from './customerService'
import { CUSTOMER_SERVICE, type MenuRow } from './useMenu'

/** Taps are ignored while the chat's page slides in. */
const CHAT_LOCK_MS = 800

export function useMenuTaps(currentCar: () => DataRecord) {
  /** Passes the tapped row to the opened page. */
  async function openRow(row: MenuRow, routerSrc = row.routerSrc): Promise<void> {
    if (!routerSrc) return
    const { leftIcon: _, ...transmitData } = { ...row, routerSrc }
    await open(routerSrc, { messages: { transmitData } })
  }

  const openCustomerService = useAction(async (row: MenuRow) => {
    await openRow(row, await buildCustomerServiceUrl(currentCar()))
    await new Promise((resolve) => setTimeout(resolve, CHAT_LOCK_MS))
  })

  function clickFormInfoItem(row: MenuRow): void {
    if (row.isLogin && !UserUtil.isLogin(true)) return
    void (row.fieldCode === CUSTOMER_SERVICE ? openCustomerService(row) : openRow(row))
  }

  return { clickFormInfoItem }
}
