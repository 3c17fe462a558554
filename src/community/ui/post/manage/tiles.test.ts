/*
 * Compares the whole sequence of tiles, in order, for different viewers of one post. Each case
 * overrides the default post by user 2, the viewer's rights and the site's features. The viewer
 * module keeps its real feature check, which reads the store, while membership and identity are
 * fixed.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { readPost } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { postGroups } from './tiles'

vi.mock(import('../../viewer'), async (original) => ({
  ...(await original()),
  isMember: () => true,
  // The viewer is user 1, so author_uid 1 makes a post their own.
  isViewer: (uid?: string | number) => uid === '1',
}))

const FEATURES = ['agapi_send', 'agapi_report', 'agapi_estoppel']
const MARKS = 'index_top top detail_top essence recommend light reward channel move'
/**
 * Without an author's uid there is nobody to mute, so the moderator's case lacks that tile. The
 * author's case adds is_del_thread, and is then expected to offer editing and deleting.
 */
const anonymous = { author_uid: 0, user: {}, nameless_id: 9 }

it.each([
  ['a reader', {}, {}, FEATURES, 'collect report'],
  [
    'the author',
    { author_uid: 1 },
    { showNameless: true },
    FEATURES,
    'collect edit delete comments personalTop',
  ],
  ["a video's author", { author_uid: 1, type: 6 }, {}, FEATURES, 'collect delete personalTop'],
  ['an anonymous author', { ...anonymous, is_del_thread: 1 }, {}, FEATURES, 'collect edit delete'],
  ['the author, without features', { author_uid: 1 }, {}, [], 'collect personalTop'],
  ["a channel's administrator", {}, { channel_admin: true }, [], 'channel collect'],
  ['a moderator', {}, { forum_admin: true }, FEATURES, `${MARKS} mute adminEdit adminDelete collect report`],
  [
    'a moderator of an anonymous post',
    anonymous,
    { is_admin: true },
    FEATURES,
    `${MARKS} adminEdit adminDelete collect report`,
  ],
])('offers its tiles to %s', (_, fields, rights, open_list, expected) => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ open_list })
  const post = readPost({ id: 7, type: 1, author_uid: 2, user: { uid: 2 }, ...fields })
  const ids = postGroups(post, rights).flatMap(({ tiles }) => tiles.map(({ id }) => id))
  // The last three tiles come with every case, whatever the rights.
  expect(ids.join(' ')).toBe(`${expected} home session timeline`)
})
