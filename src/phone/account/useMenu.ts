import { computed } from 'vue'
import IconMessages from '~icons/ph/chat-centered-dots'
import IconWorkOrders from '~icons/ph/clipboard-text'
import IconGarage from '~icons/ph/garage'
import IconSettings from '~icons/ph/gear-six'
import IconSupport from '~icons/ph/headset'
import IconSecurity from '~icons/ph/shield-check'
import IconPrivacy from '~icons/ph/shield-star'
import { t } from '@/kit/text'
import type { SubRoute } from '@/phone/core/routes'
import type { FormInfoRow } from '@/phone/ui/forms/formInfo'

export interface MenuRow extends FormInfoRow {
  /** Needs a rider who is logged in. */
  isLogin?: boolean
  routerSrc?: SubRoute
}

/** This row has no fixed route: the chat's address is built when it is tapped. */
export const CUSTOMER_SERVICE = 'costomerService'

export function useMenu(hasMessages: () => boolean) {
  return computed<MenuRow[]>(() => {
    const rows: MenuRow[] = [
      {
        fieldName: 'app.myGarage',
        leftIcon: IconGarage,
        isLogin: true,
        routerSrc: '/pages/baseInfo/myGarage/myGarage',
      },
      {
        fieldName: 'app.accountSecurity',
        leftIcon: IconSecurity,
        isLogin: true,
        routerSrc: '/pages/baseInfo/accountSecurity/accountSecurity',
      },
      {
        fieldName: 'app.systemSettings',
        leftIcon: IconSettings,
        routerSrc: '/pages/baseInfo/systemSettings/systemSettings',
      },
      {
        fieldName: 'app.privacyAgreement',
        leftIcon: IconPrivacy,
        fieldCode: 'APP_PRIVACY_POLICY',
        routerSrc: '/pages/baseInfo/explanatoryText/explanatoryText',
      },
      {
        fieldName: 'app.userPage.message',
        leftIcon: IconMessages,
        isLogin: true,
        redPoint: hasMessages(),
        routerSrc: '/pages/home/userPage/messageCenter',
      },
      {
        fieldName: 'app.workOrder.title',
        leftIcon: IconWorkOrders,
        isLogin: true,
        routerSrc: '/pages/baseInfo/workOrder/index',
      },
      {
        fieldName: 'app.onlineCustomerService',
        leftIcon: IconSupport,
        isLogin: true,
        fieldCode: CUSTOMER_SERVICE,
      },
    ]
    return rows.map((row) => ({ ...row, fieldName: t(row.fieldName), rightIcon: true }))
  })
}
