/*
 * Supplies the directory page with the boards of one class, official or user-made, and with a
 * paged search among them. The tab index picks the class, and both the list and the search read
 * that class whenever they load. A change of class therefore restarts the list and repeats a
 * search that is under way.
 */
import { computed, watch } from 'vue'
import { useRecord } from '@/kit/state'
import { getAllForumList, getForumListOne } from '@/community/api/boards'
import type { ForumClassEntry } from '@/community/api/records/forum'
import { useRows } from '@/community/core/pagedList'
import { memberRef, useInit } from '@/community/store'
import { usePageChoice, usePageIndex } from '@/community/ui/page/pageChoice'

const CLASSES = ['official', 'user'] as const
const PLAIN_STYLE = 1

/** The official boards as last loaded, which show at once the next time. */
const forumClassCache = memberRef<{ official?: ForumClassEntry[] }>(() => ({}))

/** The boards of the active class, and the search among them. */
export function useDirectory() {
  const init = useInit()
  const activeIndex = usePageIndex('tab')
  const keyword = usePageChoice('keyword')

  const classList = computed(() => CLASSES.slice(0, init.config.forum_set.user_forum_is_show ? 2 : 1))
  // An index without a class falls back to the official boards: tab 1 means "user", but is
  // undefined while user boards are hidden.
  const forumType = computed(() => classList.value[activeIndex.value] ?? 'official')
  const isPlain = computed(() => {
    const { official_h5, user_forum_h5 } = init.config.forum_set
    return Number(forumType.value === 'user' ? user_forum_h5 : official_h5) === PLAIN_STYLE
  })

  const forumList = useRecord(
    async () => {
      if (forumType.value === 'user') return getForumListOne({ is_official: 2 })
      // Only the official branch writes to the cache, so user boards never show up under the
      // official tab.
      return (forumClassCache.value.official = await getForumListOne({ is_official: 1 }))
    },
    { quiet: true },
  )
  if (forumType.value === 'official') forumList.data = forumClassCache.value.official
  const results = useRows((page) =>
    getAllForumList({ ...page, search_forum: keyword.value, forum_type: forumType.value }),
  )

  const boards = computed(() => forumList.data?.flatMap(({ child_list }) => child_list) ?? [])
  const hotPart = computed(() => boards.value.filter(({ is_hot }) => is_hot))

  /** An empty text shows the directory again. */
  async function searchForum(text: string): Promise<void> {
    keyword.value = text.trim()
    if (keyword.value) await results.restart()
  }

  // The keyword outlives the switch. If it is empty, searchForum sends no request.
  watch(forumType, () => Promise.all([forumList.restart(), searchForum(keyword.value)]))

  return {
    activeIndex,
    classList,
    forumType,
    isPlain,
    forumList,
    boards,
    hotPart,
    keyword,
    results,
    searchForum,
  }
}
