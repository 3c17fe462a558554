/*
 * Exercises the state helpers with mocked loads and actions: single and last taps, stale
 * responses, failed records and their retries. Failures go to `shown` instead of a toast, so the
 * tests can tell a reported failure from a silent one. Network and login changes are triggered
 * through the same functions that the helpers listen to, and promises are held back or flushed to
 * fix the order of events.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { computed, effectScope, h, nextTick } from 'vue'
import { usePagedList } from '@/kit/lists'
import { showUser } from '@/kit/login'
import { setNetworkStatus } from '@/kit/network'
import { Page } from '@/kit/pages/page'
import { PAGE } from '@/kit/pages/provided'
import { lastTap, setFailureHandler, useAction, useLatest, useRecord } from '.'
import RecordView from './RecordView.vue'

const shown = vi.fn()
setFailureHandler(shown)
// `void` keeps the mock from being returned: Vitest would take a returned function for a clean-up
// and call it.
beforeEach(() => void shown.mockClear())

const reconnect = () => setNetworkStatus({ isConnected: true, networkType: 'wifi' })

it('runs an action once however often it is tapped, and again after its failure was shown', async () => {
  const send = vi.fn().mockRejectedValueOnce('sold out').mockResolvedValue('')
  const pay = useAction(send)
  const isBusy = computed(() => pay.isBusy)
  // Read before the tap, so that the computed value is cached: it turns true below only if
  // `isBusy` is reactive.
  expect(isBusy.value).toBe(false)
  const taps = [pay(), pay()]
  expect(isBusy.value).toBe(true)
  expect(await Promise.all(taps)).toEqual([false, false])
  expect(shown).toHaveBeenCalledExactlyOnceWith('sold out')
  expect(await pay()).toBe(true)
  expect([send.mock.calls.length, isBusy.value]).toEqual([2, false])
})

it('takes the last step of an action once its page shows, and is busy until then', async () => {
  const page = new Page({ route: 'form', query: {}, path: '/form' }, { page: async () => ({ default: {} }) })
  const leave = vi.fn().mockRejectedValueOnce('offline')
  let save = useAction(async () => {})
  // Created in `setup`, where the provided page can be injected. Without `void`, Vue would take
  // the returned action for the render function.
  const setup = () => void (save = useAction(async () => leave))
  mount({ setup, render: () => null }, { global: { provide: { [PAGE]: page } } })

  const saved = save()
  // The action itself has finished by now; the function it returned still waits for the page to
  // show.
  await flushPromises()
  expect([leave.mock.calls.length, save.isBusy]).toEqual([0, true])
  page.show()
  // A failure of the last step counts as the action's own: it resolves with false and is shown
  // once.
  expect([await saved, save.isBusy]).toEqual([false, false])
  expect(shown).toHaveBeenCalledExactlyOnceWith('offline')
})

it('opens the row that was tapped last, and says nothing of the one before', async () => {
  const opened: string[] = []
  const check = vi.fn(async (row: string) => {
    await nextTick()
    if (row === 'closed') throw row
    return () => opened.push(row)
  })
  const tap = lastTap(check)
  await Promise.all(['A', 'closed', 'B', 'B'].map((row) => tap(row)))
  // Four taps make three checks, as the second B adds none. The refusal of "closed" stays silent
  // because B was tapped after it.
  expect([check.mock.calls.length, opened, shown.mock.calls]).toEqual([3, ['B'], []])
  await tap('closed')
  expect(shown).toHaveBeenCalledExactlyOnceWith('closed')
})

it('accepts a slow polled response until a newer one has come or the subject has changed', () => {
  let vin = 'A'
  const latest = useLatest({ polled: true, subject: () => vin })
  const [first, second, third, fourth] = [latest.start(), latest.start(), latest.start(), latest.start()]
  // Called in the order in which responses arrive: the third is newer than the first and accepted,
  // after which the second is too old.
  expect([first(), third(), second()]).toEqual([true, true, false])
  vin = 'B'
  expect(fourth()).toBe(false)
  const fifth = latest.start()
  latest.cancel()
  expect([fifth(), latest.start()()]).toEqual([false, true])
})

it('keeps the latest data of a record through a stale response and a failed refresh', async () => {
  let respondLate = (_: string) => {}
  const slow = new Promise((resolve) => (respondLate = resolve))
  const load = vi.fn().mockReturnValueOnce(slow).mockResolvedValueOnce('new')
  const page = effectScope()
  // The scope stands in for a page, so that stopping it below also ends the record's listeners.
  const record = page.run(() => useRecord<string>(load)) ?? expect.fail()
  const first = record.reload()
  await record.reload()
  // The older request ends last: it resolves with false and changes neither the data nor
  // `isLoading`.
  respondLate('old')
  expect([await first, record.data, record.isLoading]).toEqual([false, 'new', false])

  load.mockRejectedValueOnce('offline')
  await record.refresh()
  expect(load).toHaveBeenLastCalledWith({ fresh: true })
  expect(record.data).toBe('new')
  expect(shown).toHaveBeenCalledExactlyOnceWith('offline')

  page.stop()
  // The record still holds the failure "offline", so a listener that was left would load a fourth
  // time.
  reconnect()
  expect(load).toHaveBeenCalledTimes(3)
})

it('shows a failed record with a retry, and loads it when the network returns', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce('offline')
    .mockRejectedValueOnce('busy')
    .mockRejectedValueOnce('busy')
    .mockResolvedValue('Ride')
  const record = useRecord(load)
  const view = mount(() => h(RecordView, { record }, ({ data }: { data: string }) => h('b', data)))
  expect(view.find('[role=progressbar]').exists()).toBe(true)
  await record.reload()
  // The retry button repeats the load, which now fails with "busy".
  await view.get('button').trigger('click')
  await flushPromises()
  expect(view.text()).toContain('busy')

  // Unlike `reload`, a poll doesn't clear the failure first, so the view keeps its message while
  // the request runs.
  const polled = record.poll()
  await nextTick()
  expect(view.text()).toContain('busy')
  await polled

  reconnect()
  await flushPromises()
  // The fourth load cleared the failure, so this reconnect asks for nothing.
  reconnect()
  expect([view.text(), load.mock.calls.length]).toEqual(['Ride', 4])
  expect(shown).not.toHaveBeenCalled()
})

it.each([
  ['record', useRecord],
  ['list', usePagedList],
])('asks again for a %s that was refused to a guest, once they have logged in', async (_, use) => {
  // An empty array suits both cases, as a record's data and as a list's page.
  const load = vi.fn().mockRejectedValueOnce({ code: 401, message: 'Log in first' }).mockResolvedValue([])
  const orders = use(load)
  await orders.reload()
  expect(orders.failure).toBe('Log in first')
  showUser('7')
  await flushPromises()
  showUser('')
  // A login retries only what has failed. The load after user 7's login succeeded, so the count
  // stays at two.
  showUser('8')
  expect([orders.failure, load.mock.calls.length]).toEqual([undefined, 2])
})
