import type { DataRecord } from '@/kit/data'
import { open } from '@/kit/pages'
import { UserUtil } from '@/phone/core/http'
import { buildCustomerServiceUrl } from './customerService'
import { CUSTOMER_SERVICE, type MenuRow } from './useMenu'

/** A second tap opens no second chat. */
const PAUSE = 800

export function useMenuTaps(currentCar: () => DataRecord) {
  let customerServiceNavLock = false

  /** The opened page learns which row it was. */
  async function openRow(row: MenuRow, routerSrc = row.routerSrc): Promise<void> {
    if (!routerSrc) return
    const { leftIcon: _, ...transmitData } = { ...row, routerSrc }
    await open(routerSrc, { messages: { transmitData } })
  }

  async function openCustomerService(row: MenuRow): Promise<void> {
    if (customerServiceNavLock) return
    customerServiceNavLock = true
    try {
      await openRow(row, await buildCustomerServiceUrl(currentCar()))
    } finally {
      setTimeout(() => (customerServiceNavLock = false), PAUSE)
    }
  }

  function clickFormInfoItem(row: MenuRow): void {
    if (row.isLogin && !UserUtil.isLogin(true)) return
    void (row.fieldCode === CUSTOMER_SERVICE ? openCustomerService(row) : openRow(row))
  }

  return { clickFormInfoItem }
}
