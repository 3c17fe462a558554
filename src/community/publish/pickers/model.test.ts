/*
 * Checks which boards remain on offer for a post, and in what order their groups come.
 */
import { expect, it } from 'vitest'
import { readForumGroup } from '@/community/api/records/forum'
import { kinds } from '../kinds'
import { groupsToPublishIn } from './model'

it('lists the joined boards that take the kind, the group of the last choice first', () => {
  const groups = [
    {
      name: '上路',
      child_list: [
        { id: 1, type: '1,2', is_follow: 1 },
        { id: 2, type: '1' },
      ],
    },
    { name: '问答', child_list: [{ id: 3, type: '12', is_follow: 1 }] },
    { name: '生活', child_list: [{ id: 4, type: '6,1', is_follow: 1 }] },
  ].map(readForumGroup)

  // Board 4 was picked last, so its group leads under the new heading. Board 2 isn't joined, and
  // the type '12' of board 3 doesn't count as a '1', which leaves its group empty and unlisted.
  const listed = groupsToPublishIn(groups, kinds.post, { fid: '4', heading: '最近选择' })
  expect(listed.map(({ name, child_list }) => [name, ...child_list.map(({ id }) => id)])).toEqual([
    ['最近选择', '4'],
    ['上路', '1'],
  ])
})
