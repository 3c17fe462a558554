/*
 * Lists the tabs in the order of the bar, each with its route, the key of its label and two icons,
 * the filled one for the active tab.
 */
import IconCommunity from '~icons/ph/chats-circle'
import IconCommunityOn from '~icons/ph/chats-circle-fill'
import IconDiscover from '~icons/ph/compass'
import IconDiscoverOn from '~icons/ph/compass-fill'
import IconRide from '~icons/ph/motorcycle'
import IconRideOn from '~icons/ph/motorcycle-fill'
import IconMe from '~icons/ph/user'
import IconMeOn from '~icons/ph/user-fill'
import IconService from '~icons/ph/wrench'
import IconServiceOn from '~icons/ph/wrench-fill'
import type { TabItem } from '@/kit/pages'
import type { TabRoute } from '@/phone/core/routes'

/**
 * Turns '/pages/a' into 'pages/a'. A route without the leading slash becomes `never`, so the
 * compiler refuses it in the list.
 */
type WithoutSlash<Route> = Route extends `/${infer Rest}` ? Rest : never

/**
 * The order matters elsewhere: `getCommunityOptions` addresses the community by its index here, 3.
 */
export const tabs: (TabItem & { route: WithoutSlash<TabRoute> })[] = [
  { route: 'pages/home/userCar/userCar', text: 'tab.ride', icon: IconRide, activeIcon: IconRideOn },
  {
    route: 'pages/home/findPage/findPage',
    text: 'tab.discover',
    icon: IconDiscover,
    activeIcon: IconDiscoverOn,
  },
  {
    route: 'pages/home/servePage/servePage',
    text: 'tab.service',
    icon: IconService,
    activeIcon: IconServiceOn,
  },
  {
    route: 'pages/webview/webview1',
    text: 'tab.community',
    icon: IconCommunity,
    activeIcon: IconCommunityOn,
  },
  { route: 'pages/home/userPage/userPage', text: 'tab.me', icon: IconMe, activeIcon: IconMeOn },
]
