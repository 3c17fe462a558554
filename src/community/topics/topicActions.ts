/*
 * Opens topics, and follows them in a way that reaches lists on other pages. `toggleFollow` emits
 * `topicFollowChanged` on the bus, and each `useTopicFollows` listener changes the matching
 * records of its own list, so neither side holds a reference to the other.
 */
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import type { TopicListEntry, TopicRecord } from '@/community/api/records/topic'
import { followTopic, topicDetilInfo } from '@/community/api/topics'
import { recount } from '@/community/core/format'
import { type RowSource, useRowChanges } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'

export const openTopic = ({ id }: Pick<TopicListEntry, 'id'>) =>
  open('/packageA/topic/topic-detail', { query: { id } })

/** The change shows wherever `useTopicFollows` watches the topic. */
export async function toggleFollow(id: string, isFollowed: boolean): Promise<void> {
  if (!judgeLoginRedirect()) return
  const info = await quickTap({
    key: `topic:${id}`,
    isOn: isFollowed,
    show: (isOn) => bus.emit('topicFollowChanged', id, isOn),
    send: (isOn) => followTopic(id, isOn),
    read: async () => (await topicDetilInfo({ id })).is_follow,
    // Accepts whatever text comes back, unlike follows of members, which compare it with the
    // expected one.
    fits: () => true,
  })
  if (info) toast(info)
}

/** Keeps topics in step with the follows of all pages. */
export function useTopicFollows(
  topics: () => (TopicListEntry & Partial<TopicRecord>)[],
  list: RowSource = {},
): void {
  const change = useRowChanges(() => list.status)
  bus.on('topicFollowChanged', (id, isOn) =>
    change(() => {
      for (const topic of topics()) {
        if (topic.id !== id) continue
        // The count must change before `is_follow`, because `recount` takes the old state as well
        // as the new one. Entries without a count stay without one.
        if (topic.follow_count !== undefined)
          topic.follow_count = recount(topic.follow_count, topic.is_follow, isOn)
        topic.is_follow = isOn
      }
    }),
  )
}
