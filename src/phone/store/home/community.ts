/*
 * Keeps the community tab's visibility and position, and the boards that belong to its channels.
 * `getCommunityOptions` applies the tab state, fetches the dictionary and passes the parsed rows
 * to `setCommunityOptions`, which updates the ref and the stored copy together. Each call of
 * `communityState` creates its own refs.
 */
import { shallowRef } from 'vue'
import { asText, type DataRecord } from '@/kit/data'
import { setTab } from '@/kit/pages'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, rowsOf } from '@/phone/core/http'
import { remember } from './memory'

/** Which board the community preselects when a rider publishes from a channel. */
export interface PublishFidConfigItem {
  channel_id: string
  fid: string
  fname: string
}

interface CommunityOptions {
  puslishFidConfig: PublishFidConfigItem[]
}

/** The dictionary joins channel and board: "12-345". */
function readPublishFid({ distvalue, distname }: DataRecord): PublishFidConfigItem {
  // Without a dash the board stays empty, and anything after a second dash is dropped: '12-345-6'
  // gives '12' and '345'.
  const [channel_id = '', fid = ''] = asText(distvalue).split('-')
  return { channel_id, fid, fname: asText(distname) }
}

export function communityState() {
  const showCommunity = shallowRef(true)
  const showCommunityTabbarIndex = shallowRef(3)
  const communityOptions = shallowRef<CommunityOptions>({ puslishFidConfig: [] })

  /** The community reads them from the phone's storage. */
  function setCommunityOptions(options: CommunityOptions): void {
    communityOptions.value = options
    remember('CommunityOptions', options)
  }

  async function getCommunityOptions(): Promise<ApiEnvelope> {
    // Comes before the request, so the tab is set even if that fails.
    setTab(showCommunityTabbarIndex.value, { visible: showCommunity.value })
    const reply = await ask('GET', BaseUrl.queryDicOptions, { distCode: 'COLUMN_PLATE_MAP' })
    // A row without a channel is dropped.
    const boards = rowsOf(readPublishFid)(reply).filter((item) => item.channel_id)
    setCommunityOptions({ puslishFidConfig: boards })
    return reply
  }

  return {
    showCommunity,
    showCommunityTabbarIndex,
    communityOptions,
    setCommunityOptions,
    getCommunityOptions,
  }
}
