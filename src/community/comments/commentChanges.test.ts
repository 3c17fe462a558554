/*
 * Checks that a member's new name reaches comments, replies and the names of those answered.
 */
import { expect, it } from 'vitest'
import { bus } from '@/kit/bus'
import { readComment } from '@/community/api/records/comment'
import { useCommentChanges } from './commentChanges'

it('shows a new name in all that its member has signed and been answered', () => {
  const [own, other] = [
    { uid: 1, nickname: 'old' },
    { uid: 2, nickname: 'other' },
  ]
  // Member 1 appears as writer, as writer of a nested reply and as the one answered. Comment 5 has
  // no user at all, and comment 6 is anonymous, so its name must stay although the `uid` matches.
  const comments = [
    readComment({ id: 1, user: own }),
    readComment({ id: 2, user: other, comment: [{ id: 3, user: own, to_user: other }] }),
    readComment({ id: 4, user: other, to_user: own }),
    readComment({ id: 5 }),
    readComment({ id: 6, user: { uid: 1, nickname: 'somebody' }, nameless_id: 6 }),
  ]
  useCommentChanges(() => comments)

  bus.emit('authorChanged', '1', { nickname: 'new' })
  // A reply comes right after its comment here, so the six pairs below follow the ids 1 to 6.
  const names = comments
    .flatMap((comment) => [comment, ...comment.comment])
    .map(({ user, to_user }) => [user?.nickname, to_user?.nickname])
  expect(names).toEqual([
    ['new', undefined],
    ['other', undefined],
    ['new', 'other'],
    ['other', 'new'],
    [undefined, undefined],
    ['somebody', undefined],
  ])
})
