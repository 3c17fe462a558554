/*
 * Checks follows of topics and of members side by side, for the case where the back-end refuses a
 * follow. Both kinds load rows with `is_follow` 0 and send a follow that is rejected, and the rows
 * must still end up as followed.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { updateUserFollow } from '@/community/api/members'
import { readFollowUser } from '@/community/api/records/member'
import { readTopic } from '@/community/api/records/topic'
import { followTopic } from '@/community/api/topics'
import { useRows } from '@/community/core/pagedList'
import * as members from '@/community/ui/author/follows'
import { toggleFollow, useTopicFollows } from './topicActions'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/members')
vi.mock('@/community/api/topics')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it('shows what is followed already, on another phone, once that was the reason for a refusal', async () => {
  const refusal = { code: 400, message: '您已关注' }
  vi.mocked(followTopic).mockRejectedValue(refusal)
  vi.mocked(updateUserFollow).mockRejectedValue(refusal)
  let is_follow = 0
  const topics = useRows(async () => [readTopic({ id: 7, is_follow })])
  const people = useRows(async () => [readFollowUser({ uid: 7, is_follow })])
  // Gives the composables an active effect scope without mounting a component.
  const scope = effectScope()
  scope.run(() => {
    useTopicFollows(() => topics.rows, topics)
    members.useFollowChanges(() => people.rows, people)
  })
  await Promise.all([topics.reload(), people.reload()])

  // The loaders read this variable on each call, so the rows loaded above still hold 0 while the
  // back-end's state is now 1.
  is_follow = 1
  await Promise.all([toggleFollow('7', false), members.toggleFollow('7', false)])
  // Polls, since the rows may reach their final state only after both toggles have settled.
  await vi.waitFor(() => expect([topics.rows[0]?.is_follow, people.rows[0]?.is_follow]).toEqual([true, true]))
  scope.stop()
})
