import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import type { TopicListEntry } from '@/community/api/records/topic'
import { followTopic, followTopicDel } from '@/community/api/topics'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'

declare module '@/kit/bus' {
  interface BusEvents {
    topicFollowChanged: [id: string, isOn: boolean]
  }
}

export const openTopic = ({ id }: Pick<TopicListEntry, 'id'>) =>
  open('/packageA/topic/topic-detail', { query: { id } })

/** The change shows wherever `useTopicFollows` watches the topic. */
export async function toggleFollow(id: string, isFollowed: boolean): Promise<void> {
  if (!judgeLoginRedirect()) return
  const info = await quickTap({
    key: `topic:${id}`,
    isOn: isFollowed,
    show: (isOn) => bus.emit('topicFollowChanged', id, isOn),
    send: (isOn) => (isOn ? followTopic : followTopicDel)({ oid: id }),
  })
  if (info) toast(info)
}

/** Keeps topics in step with the follows of all pages. */
export function useTopicFollows(topics: () => TopicListEntry[]): void {
  bus.on('topicFollowChanged', (id, isOn) => {
    for (const topic of topics()) if (topic.id === id) topic.is_follow = isOn
  })
}
