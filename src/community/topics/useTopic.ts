/*
 * Brings together a topic's record and the paged list of its posts. The tab index picks the order
 * of the posts, so a change of tab restarts the list, whereas `refreshlist` renews both record and
 * posts. Follows and sharing work on that same record.
 */
import { watch } from 'vue'
import { useRecord } from '@/kit/state'
import { getTopicDetailList, topicDetilInfo } from '@/community/api/topics'
import { statusOf, useRows } from '@/community/core/pagedList'
import { usePageIndex } from '@/community/ui/page/pageChoice'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { PostType } from '@/community/ui/post/postKinds'
import { shareLink } from '@/community/ui/share/defaultShare'
import { usePageShare } from '@/community/ui/share/pageShare'
import { useTopicFollows } from './topicActions'

export const ORDERS = ['hot', 'new'] as const

const SHOWN_TYPES = [PostType.post, PostType.video]

/** A topic, and its posts in the order of the active tab. */
export function useTopic(id: string) {
  const topic = useRecord(() => topicDetilInfo({ id }))
  const activeIndex = usePageIndex('tab')
  // The tab is read at each request; an index beyond `ORDERS`, such as 2, falls back to 'hot'.
  const posts = useRows(
    (page) => getTopicDetailList({ ...page, id, type: ORDERS[activeIndex.value] ?? 'hot' }),
    { filter: ({ type }) => SHOWN_TYPES.includes(type) },
  )

  watch(activeIndex, () => posts.restart())
  reloadAfter(['refreshlist'], () => Promise.all([topic.refresh(), posts.update()]))
  useTopicFollows(() => (topic.data ? [topic.data] : []), {
    // A getter, so that the status is read when a follow changes and not just once during setup.
    get status() {
      return statusOf(topic)
    },
  })
  usePageShare(() => {
    if (!topic.data) return undefined
    const { title, summary, image } = topic.data
    return { title, desc: summary.replaceAll('\n', '<br>'), link: shareLink(), imgUrl: image }
  })

  return { topic, activeIndex, posts }
}
