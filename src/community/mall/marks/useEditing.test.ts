/*
 * Runs `useEditing` on a list faked by the variable `shown`, which `update` replaces as a reload
 * would. The cases look at what stays marked, and whether editing stays on, after deletions that
 * fail or concern another row.
 */
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { useEditing } from './useEditing'
import './texts'

vi.mock('@/kit/feedback')

it.each([
  ['goes on after a deletion whose answer alone got lost', ['2'], [], false],
  ['keeps the marks after a refusal', ['1', '2'], [['删除失败']], true],
])('%s', async (_, stored, toasts, isOn) => {
  vi.mocked(toast).mockClear()
  let shown = ['1', '2']
  // The removal rejects in both cases, so only the reloaded list tells them apart: without "1" it
  // counts as deleted.
  const editing = useEditing(
    { update: async () => (shown = stored) },
    () => shown,
    () => Promise.reject({ code: 0, message: '' }),
  )
  editing.toggle()
  editing.selection.ids = ['1']
  await editing.deleteFav(editing.selection.ids)
  expect(vi.mocked(toast).mock.calls).toEqual(toasts)
  expect([editing.isOn, editing.selection.has('1')]).toEqual([isOn, isOn])
})

it('keeps what is marked when another row is swiped away, before or after', async () => {
  let shown = ['1', '2', '3']
  const editing = useEditing(
    { update: async () => (shown = ['2', '3']) },
    () => shown,
    async () => {},
  )
  const deletion = editing.deleteFav(['1'])
  // Lets the deletion get under way, so that "2" is marked while it is pending.
  await Promise.resolve()
  editing.toggle()
  editing.selection.toggle(['2'])
  await deletion
  expect([editing.isOn, editing.selection.ids]).toEqual([true, ['2']])

  await editing.deleteFav(['3'])
  expect([editing.isOn, editing.selection.ids]).toEqual([true, ['2']])

  // Deleting the marked row itself ends editing, though the faked list still contains it.
  await editing.deleteFav(['2'])
  expect(editing.isOn).toBe(false)
})
