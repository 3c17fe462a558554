import { flag, given, record, text } from '@/kit/fields'
import { http, infoOf, requestCache, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { announced } from './changes'
import { forgetIndexInfo } from './home'
import { normalized } from './normalized'

// Choosing the channels of the home page, and pushing posts to them.

const channel = record({
  id: text,
  sign: text,
  title: siteWord,
  summary: text,
  image: text,
  /** It can't be moved or removed. */
  is_fixed: flag,
})
export type Channel = ReturnType<typeof channel>

/** All channels. */
export const showChannelList = () => http.post('/agapi/Channel/showChannelList').then(rowsOf(channel))

/** Makes these channels the member's tabs, in this order. */
export const saveChannelList = (ids: Id[]) =>
  http
    .change('/agapi/Channel/saveChannelList', { ids: ids.join(',') }, 'harmless')
    .then(infoOf)
    .finally(() => {
      forgetIndexInfo()
    })

const pushChannel = record({
  id: text,
  title: siteWord,
  is_admin: given,
  /** Whether posts pushed to the channel are reviewed, and the requirements for them. */
  post_audit: given,
  post_intor: text,
})
export type RecommendChannelEntry = ReturnType<typeof pushChannel>

/** The channels that a post can be pushed to. */
export const canRecommendList = () => http.post('/agapi/Channel/canRecommendList').then(rowsOf(pushChannel))

export const doRecommend = ({ channel_id, thread_id }: { channel_id: Id; thread_id: Id }) =>
  announced(
    http
      .change('/agapi/Channel/doRecommend', { channel_id, thread_id }, 'once')
      .then(normalized)
      .then(infoOf)
      .finally(requestCache.removeAllListCache),
    'channelChanged',
    String(channel_id),
  )
