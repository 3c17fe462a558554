import { computed, watch } from 'vue'
import type { PagedList } from '@/kit/lists'
import { usePageTimer } from '@/kit/pages'
import { t } from '@/kit/text'
import type { PostListEntry } from '@/community/api/records/post'
import { useRows } from '@/community/core/pagedList'
import { type InitConfig, useInit } from '@/community/store'
import { usePageIndex } from '@/community/ui/page/pageChoice'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { wordOr } from '@/community/ui/viewer'

const POST_KINDS = ['all', 'post', 'weibo', 'video', 'news', 'question', 'answer'] as const
export type PostKind = (typeof POST_KINDS)[number]

export interface MemberTab {
  type: string
  name: string
  /** Loads what the tab shows. */
  load?: () => unknown
  /** Only a tab of posts has one. */
  list?: PagedList<PostListEntry>
}

/** A run of swipes or taps loads only the last tab. */
const SWITCH_DELAY_MS = 300

/** The kinds of posts that the site has, under the names that it has given them. */
function postKinds(config: InitConfig): { type: PostKind; name: string }[] {
  const { community, open_list, tencent_video_is_open, ali_video_is_open } = config
  const names: Partial<Record<PostKind, string>> = {
    post: wordOr(community.com_thread_name, '帖子', 'user.tab.post'),
    weibo: wordOr(community.weibo_name, '动态', 'user.tab.weibo'),
    video: wordOr(community.video_name, '视频', 'user.tab.video'),
    news: wordOr(community.news_name, '资讯', 'user.tab.news'),
  }
  const isOn: Partial<Record<PostKind, boolean>> = {
    video: open_list.includes('agapi_video') && (tencent_video_is_open || ali_video_is_open),
    question: open_list.includes('questionnaire'),
    answer: open_list.includes('answer'),
  }
  return POST_KINDS.filter((type) => isOn[type] ?? true).map((type) => ({
    type,
    name: names[type] || t(`user.tab.${type}`),
  }))
}

/**
 * A tab with a list for each kind of post. `arrange` adds the page's own tabs. Every switch reloads the tab, in which
 * the reader keeps the place.
 */
export function usePostTabs(
  load: (
    type: PostKind,
    page: number,
  ) => Promise<{ rows: PostListEntry[]; total?: number; has_more?: boolean }>,
  arrange: (postTabs: MemberTab[]) => MemberTab[] = (postTabs) => postTabs,
) {
  const init = useInit()
  const { after } = usePageTimer()
  const lists = new Map(POST_KINDS.map((type) => [type, useRows(({ page }) => load(type, page))]))
  const current = usePageIndex('tab')
  let cancelSwitch = (): void => {}

  const tabs = computed(() =>
    arrange(
      postKinds(init.config).map((kind) => {
        const list = lists.get(kind.type)
        return { ...kind, list, load: list?.update }
      }),
    ),
  )
  const names = computed(() => tabs.value.map(({ name }) => name))
  const loadCurrent = (): unknown => tabs.value[current.value]?.load?.()

  /** Keeps the reader's place. Nothing happens before the tab has loaded for the first time. */
  function updateCurrent(): void {
    const list = tabs.value[current.value]?.list
    if (list?.page) void list.update()
  }

  /** Shows a tab without loading it. Returns false if the site has no such tab. */
  function select(type: string): boolean {
    const index = tabs.value.findIndex((tab) => tab.type === type)
    if (index < 0) return false
    current.value = index
    cancelSwitch()
    return true
  }

  watch(
    current,
    () => {
      cancelSwitch()
      cancelSwitch = after(SWITCH_DELAY_MS, () => void loadCurrent())
    },
    { flush: 'sync' },
  )

  reloadAfter(['refreshlist'], updateCurrent)

  return { tabs, names, current, lists, select, loadCurrent, updateCurrent }
}
