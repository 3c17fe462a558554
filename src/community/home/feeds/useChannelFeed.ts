import { computed, ref, shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import type { LoadOptions } from '@/kit/state'
import {
  type ChannelEntry,
  forgetChannelData,
  getChannelDataList,
  getIndexTop,
  type PageIndexInfo,
} from '@/community/api/home'
import type { PostListEntry } from '@/community/api/records/post'
import { unique, useRows } from '@/community/core/pagedList'
import { useVideos } from '@/community/store'
import type { VideoFeed } from '@/community/ui/post/openPost'
import { isVideo, PostType } from '@/community/ui/post/postKinds'
import { fitsWaterfall, withRecommended } from '../model'
import { wantsRecommendations } from '../settings'

const WATERFALL = 2

interface Options {
  /** Given for the home tab, whose first page starts with the pinned posts. */
  home?: PageIndexInfo
  city?: string
}

/** The posts of a channel, and the layout that the back-end asks for. */
export function useChannelFeed(channel: ChannelEntry, { home, city }: Options = {}) {
  const query = { channel_id: channel.id, city }
  const layout = shallowRef({ information_flow_show: 0, video_show_pattern: 0, video_animated_cover: false })
  const isWaterfall = computed(() => layout.value.information_flow_show === WATERFALL)
  const recommendDataList = ref<PostListEntry[]>([])
  /** The page that brought each post; recommendations have none. */
  const pages = new Map<string, number>()
  let pinned = home?.index_top ?? []

  const list = useRows(({ page }, options) => (page === 1 ? loadFirstPage(options) : loadPage(page)), {
    filter: (post) => !isWaterfall.value || fitsWaterfall(post),
  })

  async function loadFirstPage(options: LoadOptions): Promise<{ rows: PostListEntry[]; has_more: boolean }> {
    if (options.fresh) forgetChannelData(query)
    // Only a page tells the layout and whether more follow, so a tab without rows asks for one.
    const recommends =
      options.fresh && list.rows.length > 0 && channel.recommend_open && wantsRecommendations()
    const [{ rows, has_more }, top] = await Promise.all([
      recommends ? loadRecommended() : loadPage(1, options),
      home && options.fresh ? getIndexTop() : pinned,
    ])
    pinned = top
    if (top[0]?.type === PostType.news) top[0].image_show_type = 1
    return { rows: [...top, ...rows], has_more }
  }

  async function loadPage(page: number, options?: LoadOptions) {
    const { thread_list, rand_thread_list, has_more, ...style } = await getChannelDataList(
      { ...query, page },
      options,
    )
    layout.value = style
    const isRecommended = page === 1 && channel.recommend_open && channel.recommend_first_open
    if (isRecommended) collectVideos(rand_thread_list)
    const rows = isRecommended ? rand_thread_list : thread_list
    for (const { id } of rows) pages.set(id, page)
    return { rows, has_more }
  }

  /** Recommendations come in no order, so there is no next page. */
  async function loadRecommended(): Promise<{ rows: PostListEntry[]; has_more: boolean }> {
    const { rand_thread_list } = await getChannelDataList(query)
    collectVideos(rand_thread_list)
    const shown = list.rows.filter((post) => !pinned.some(({ id }) => id === post.id))
    return { rows: withRecommended(shown, rand_thread_list, isWaterfall.value), has_more: false }
  }

  function collectVideos(posts: PostListEntry[]): void {
    if (isWaterfall.value)
      recommendDataList.value = unique([...posts.filter(isVideo), ...recommendDataList.value])
  }

  /** A post that is no longer pinned stays among the others. */
  async function renewPinned(): Promise<void> {
    pinned = await getIndexTop()
    list.rows = unique([...pinned, ...list.rows])
  }

  if (home) {
    bus.on('refreshlist', () => void renewPinned().catch(() => {}))
    bus.on('postRemoved', (removed) => (pinned = pinned.filter(({ id }) => id !== removed)))
  }

  bus.on('channelChanged', (id) => id === channel.id && void list.reload())

  const videos = computed(() => list.rows.filter(isVideo))

  const videoFeed = (post: PostListEntry): VideoFeed => ({
    videoShowPattern: layout.value.video_show_pattern,
    channelId: channel.id,
    immersiverPage: pages.get(post.id),
    immersiverIndex: isVideo(post) ? videos.value.indexOf(post) : undefined,
  })

  /** Hands the recommended videos to the immersive feed. */
  const isRecommendDataOpen = (): void => useVideos().setRecommendDataList(recommendDataList.value)

  return { list, layout, isWaterfall, videoFeed, isRecommendDataOpen }
}
