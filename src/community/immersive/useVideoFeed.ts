import { computed, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { asNumber } from '@/kit/data'
import type { Query } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getChannelDataList } from '@/community/api/home'
import { getThreadInfo } from '@/community/api/posts'
import type { PostListEntry } from '@/community/api/records/post'
import { unique, useRows } from '@/community/core/pagedList'
import { useVideos } from '@/community/store'
import { usePostChanges } from '@/community/ui/post/postChanges'
import { isVideo } from '@/community/ui/post/postKinds'

declare module '@/kit/bus' {
  interface BusEvents {
    /** Asks the home page to put its recommended videos into the store. */
    isRecommendDataOpenShow: []
  }
}

/** `videopage` is the channel's page that brought the video. */
export type FeedVideo = PostListEntry & { videopage?: number }

/** The next page loads when fewer videos than this are left. */
const VIDEOS_AHEAD = 3

/** The video that the address names, then those that follow it in its channel. */
export function useVideoFeed({ id = '', channelId, immersiverPage, isIndexTop }: Query) {
  const store = useVideos()
  const channel = asNumber(channelId)
  const firstPage = Math.max(1, asNumber(immersiverPage))
  const index = ref(0)

  // Loaded apart from the channel, so that it plays even if the channel fails or no longer holds it.
  const opening = useRecord(async (): Promise<FeedVideo[]> => {
    if (isIndexTop && store.indexTopVideoInfo?.id === id) return [store.indexTopVideoInfo]
    bus.emit('isRecommendDataOpenShow')
    const place = store.recommendDataList.findIndex((video) => video.id === id)
    if (place >= 0) return store.recommendDataList.slice(place)
    const post = id ? await getThreadInfo(id) : undefined
    return post && isVideo(post) ? [{ ...post, videopage: firstPage }] : []
  })

  const following = useRows<FeedVideo>(
    async ({ page }) => {
      if (!channel) return []
      const videopage = firstPage + page - 1
      const { thread_list, has_more } = await getChannelDataList({ channel_id: channel, page: videopage })
      // `filter` drops the opening video itself: an empty response would end the list.
      const start = page === 1 ? thread_list.findIndex((post) => post.id === id) : 0
      return { rows: thread_list.slice(Math.max(0, start)).map((post) => ({ ...post, videopage })), has_more }
    },
    { filter: (post) => isVideo(post) && post.id !== id },
  )

  const videos = computed(() => (opening.data?.length ? unique([...opening.data, ...following.rows]) : []))
  const current = computed(() => videos.value[index.value])

  watch([index, () => following.page, () => opening.data], () => {
    if (current.value && videos.value.length - index.value <= VIDEOS_AHEAD) void following.loadMore()
  })
  usePostChanges(() => following)
  usePostChanges(() => ({
    get rows() {
      return opening.data ?? []
    },
    set rows(rows) {
      opening.data = rows
    },
  }))

  return { opening, following, videos, index, current }
}
