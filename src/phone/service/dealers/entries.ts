/*
 * Lists the service entries as plain data: a text key, an icon, a route and whether a login is
 * needed. Nothing here draws, navigates or checks the login; that falls to the code that reads
 * `ENTRIES`.
 */
import type { Component } from 'vue'
import IconGuide from '~icons/ph/book-open-text'
import IconConnected from '~icons/ph/broadcast'
import IconRecords from '~icons/ph/chat-centered-text'
import IconModels from '~icons/ph/motorcycle'
import IconFeedback from '~icons/ph/note-pencil'
import IconShops from '~icons/ph/storefront'
import type { SubRoute } from '@/phone/core/routes'

export interface ServiceEntry {
  /** A text key. */
  name: string
  icon: Component
  route: SubRoute
  /**
   * Left out means that the entry is open to everyone, as for the guides, the models and the
   * dealers. The three others set it.
   */
  needsLogin?: boolean
}

export const ENTRIES: ServiceEntry[] = [
  { name: 'app.helpDoc', icon: IconGuide, route: '/pages/home/servePage/helpDocList' },
  { name: 'service.models', icon: IconModels, route: '/pages/home/servePage/allModels' },
  { name: 'app.shopQuery', icon: IconShops, route: '/pages/home/servePage/shopList' },
  {
    name: 'app.feedbackAndComplaint',
    icon: IconFeedback,
    route: '/pages/baseInfo/complaint/add',
    needsLogin: true,
  },
  { name: 'app.feedbackRecord', icon: IconRecords, route: '/pages/feedback/list', needsLogin: true },
  {
    name: 'app.smartService',
    icon: IconConnected,
    route: '/pages/baseInfo/smartService/smartService',
    needsLogin: true,
  },
]
