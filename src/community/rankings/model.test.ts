/*
 * Checks the order of the ranking cards and the number of tabs on the shared one, with entries
 * reduced to an id, a sort value and a number of posts.
 */
import { expect, it } from 'vitest'
import type { RankListEntry } from '@/community/api/rankings'
import { readPost } from '@/community/api/records/post'
import { sectionsOf } from './model'

const entry = (id: number, sort: number, postCount = 0): RankListEntry => ({
  id,
  sort,
  title_one: '',
  posts: Array.from({ length: postCount }, () => ({ ...readPost({}), user_nickname: '' })),
  topics: [],
  members: [],
  keywords: [],
})

// In the second row the chosen kind 2 has sort 6, so the shared card falls behind entry 5 with
// sort 3. In the third all are equal, and the stable sort keeps 8 before 5, as given.
it.each([
  ['the first kind when none was chosen', [entry(2, 6), entry(5, 3), entry(1, 1)], 0, [1, 5]],
  ['the shared card where the chosen kind belongs', [entry(2, 6), entry(5, 3), entry(1, 1)], 2, [5, 2]],
  ['the shared card first among equals', [entry(8, 1), entry(5, 1), entry(3, 1)], 3, [3, 8, 5]],
  ['no shared card without kinds', [entry(7, 2), entry(6, 1)], 1, [6, 7]],
])('shows %s', (_, entries, chosenId, ids) => {
  expect(sectionsOf(entries, chosenId).map(({ entry }) => entry.id)).toEqual(ids)
})

it.each([
  [3, [1, 2, 3, 4]],
  [4, [1, 2, 3]],
])('with a preview of %i posts has the tabs %j', (postCount, ids) => {
  // Kind 1 is chosen but kind 2 has the preview: one long preview among the kinds is enough to cut
  // the tabs.
  const [shared] = sectionsOf([entry(1, 1), entry(2, 2, postCount), entry(3, 3), entry(4, 4)], 1)
  expect(shared?.kinds?.map(({ id }) => id)).toEqual(ids)
})
