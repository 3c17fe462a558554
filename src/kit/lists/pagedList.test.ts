import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { toast } from '@/kit/feedback'
import { type PageOfRows, usePagedList } from '.'
import PagedList from './PagedList.vue'

vi.mock('@/kit/feedback', () => ({ toast: vi.fn() }))

interface Question {
  page: number
  answer: (rows: string[] | PageOfRows<string>) => Promise<unknown>
  refuse: (message: string) => Promise<unknown>
}

let questions: Question[]

function listOfTwo() {
  return usePagedList<string>(
    (page) =>
      new Promise((resolve, reject) => {
        const settle = (run: () => void) => (run(), flushPromises())
        questions.push({
          page,
          answer: (rows) => settle(() => resolve(rows)),
          refuse: (message) => settle(() => reject({ code: 500, message })),
        })
      }),
    { size: 2 },
  )
}

const nth = (index: number): Question => questions.at(index) ?? expect.fail('Nothing was asked.')

beforeEach(() => (questions = []))

it('drops every answer but the one to the newest question', async () => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).answer(['a', 'b'])
  void list.loadMore()
  void list.loadMore()
  void list.reload()
  expect(questions.map(({ page }) => page)).toEqual([1, 2, 1])

  await nth(1).answer(['old', 'old'])
  expect([list.rows, list.status]).toEqual([['a', 'b'], 1])
  await nth(2).answer(['new', 'a'])
  expect([list.rows, list.page, list.status]).toEqual([['new', 'a'], 1, 0])

  void list.restart()
  void list.restart()
  await nth(4).answer(['second'])
  await nth(3).refuse('late')
  expect([list.rows, list.failure]).toEqual([['second'], undefined])
})

it('asks for a failed page again and keeps what is there', async () => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).refuse('no network')
  expect([list.failure, list.status]).toEqual(['no network', 0])

  void list.loadMore()
  await nth(1).answer(['a', 'b'])
  void list.loadMore()
  await nth(2).refuse('busy')
  void list.loadMore()
  await nth(3).answer(['c'])
  expect(questions.map(({ page }) => page)).toEqual([1, 1, 2, 2])

  const isNew = list.reload()
  await nth(4).refuse('gone')
  expect(await isNew).toBe(false)
  expect([list.rows, list.failure, list.status]).toEqual([['a', 'b', 'c'], undefined, 2])
  expect(toast).toHaveBeenCalledWith('gone')
})

it.each<[string, string[] | PageOfRows<string>, number]>([
  ['a short page', ['a'], 2],
  ['a full page', ['a', 'b'], 0],
  ['no rows', [], 3],
  ['a short page of a known total', { rows: ['a'], total: 3 }, 0],
  ['the last of a known total', { rows: ['a', 'b'], total: 2 }, 2],
  ['a full page with nothing behind it', { rows: ['a', 'b'], hasNextPage: false }, 2],
  ['no rows though more are promised', { rows: [], total: 9, hasNextPage: true }, 3],
])('after %s knows whether more can come', async (_, page, status) => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).answer(page)
  expect(list.status).toBe(status)
})

it('shows each row once, and an empty or failed list with its next step', async () => {
  const list = listOfTwo()
  const view = mount(() =>
    h(PagedList, { list, emptyText: 'No rides' }, () => list.rows.map((row) => h('b', { key: row }, row))),
  )
  const rows = () => view.findAll('b').map((row) => row.text())
  void list.reload()
  await nth(0).refuse('no network')
  await view.get('button').trigger('click')
  await nth(1).answer(['a', 'b'])
  void list.loadMore()
  // A new ride moved "b" on to the second page.
  await nth(2).answer(['b', 'c'])
  expect(rows()).toEqual(['a', 'b', 'c'])

  list.rows = []
  void list.restart()
  await nth(3).answer([])
  expect(view.text()).toContain('No rides')
})
