import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { unique, useRows } from './pagedList'

it('shows posts once, and goes on when a whole page of them has moved', async () => {
  const posts = Array.from({ length: 25 }, (_, place) => ({ id: 25 - place }))
  const list = useRows(async ({ page, row }) => posts.slice((page - 1) * row, page * row))
  await list.reload()
  // Ten riders write something new: what was page 1 is page 2 now.
  posts.unshift(...Array.from({ length: 10 }, (_, place) => ({ id: 35 - place })))
  await list.loadMore()
  await list.loadMore()
  await flushPromises()
  expect(list.rows.map(({ id }) => id)).toEqual(Array.from({ length: 25 }, (_, place) => 25 - place))
  expect(list.status).toBe(2)
})

it('shows a row once, and none of a deleted user', () => {
  const rows = [
    { id: 1, user: { uid: 5 } },
    { id: '1' },
    { id: 2, user: { uid: null } },
    { id: 'x' },
    { id: 'x' },
  ]
  expect(unique(rows)).toEqual([rows[0], rows[3], rows[4]])
})
