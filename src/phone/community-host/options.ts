import { setTab } from '@/kit/pages'
import { cacheIfChanged } from '@/phone/store/cache'
import { getPublishFidConfig } from './api'

/** Whether the app offers the community at all. */
export const showCommunity: boolean = true
const showCommunityTabbarIndex = 3

/** Leaves the options in the phone's storage, where the community reads them. */
export async function getCommunityOptions(): Promise<void> {
  setTab(showCommunityTabbarIndex, { visible: showCommunity })
  cacheIfChanged('CommunityOptions', { puslishFidConfig: await getPublishFidConfig() })
}
