/*
 * Checks paged lists against arrays that stand in for the back-end: no row twice, none skipped,
 * and a correct end.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { type PageQuery, unique, useRows } from './pagedList'

it('shows posts once, and goes on when a whole page of them has moved', async () => {
  const posts = Array.from({ length: 25 }, (_, place) => ({ id: 25 - place }))
  const list = useRows(async ({ page, row }) => posts.slice((page - 1) * row, page * row))
  await list.reload()
  // Ten riders write something new: what was page 1 is page 2 now.
  posts.unshift(...Array.from({ length: 10 }, (_, place) => ({ id: 35 - place })))
  await list.loadMore()
  await list.loadMore()
  await flushPromises()
  // Ids 25 to 1 appear once each; the ten newer posts stay out until the list is updated.
  expect(list.rows.map(({ id }) => id)).toEqual(Array.from({ length: 25 }, (_, place) => 25 - place))
  expect(list.status).toBe('end')

  await list.update()
  // The update brings in the new posts: 30 of 35 are shown, so more remain.
  expect(list.rows).toEqual(posts.slice(0, 30))
  expect(list.status).toBe('more')
})

it.each([{ size: 4 }, { firstSize: 3 }, { size: 4, firstSize: 6 }])(
  'loads every member once with %o',
  async (sizes) => {
    const members = Array.from({ length: 12 }, (_, uid) => ({ uid: `${uid}` }))
    const load = vi.fn(async ({ page, row }: PageQuery) => ({
      rows: members.slice((page - 1) * row, page * row),
      has_more: page * row < members.length,
    }))
    // With size 4, page 3 reaches 12 of 12 members, so `has_more` turns false after three loads.
    const list = useRows(load, sizes)
    while (list.status === 'more') await list.loadMore()
    expect(list.rows).toEqual(members)
    expect(load).toHaveBeenCalledTimes(3)
  },
)

it('shows a row once, and none of a deleted user', () => {
  const rows = [
    { id: 1, user: { uid: 5 } },
    { id: '1' },
    { id: 2, user: { uid: null } },
    { id: 'x' },
    { id: 'x' },
  ]
  // The ids 1 and '1' count as the same, while the two rows with 'x' both stay.
  expect(unique(rows)).toEqual([rows[0], rows[3], rows[4]])
})
