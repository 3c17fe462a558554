/*
 * Pages through `getAlarms` with a list of one alarm per page, against a fake back-end that
 * filters by `endTime` and counts its pages from the newest alarm.
 */
import { expect, it, vi } from 'vitest'
import { asNumber, asRecord } from '@/kit/data'
import { usePagedList } from '@/kit/lists'
import { request } from '@/phone/core/http/request'
import { getAlarms } from './api'

vi.mock('@/phone/core/http/request')

/**
 * Shifting by eight hours and printing as UTC gives the clock time at UTC+8. The milliseconds are
 * cut off, so `beginTime` can be almost a second older than `time`.
 */
const chineseTime = (time: number) =>
  new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

it('lists every alarm once, also when the phone’s clock is slow and another one comes meanwhile', async () => {
  const now = Date.now() + 5900
  const alarm = (id: string, time: number) => ({ id, time, beginTime: chineseTime(time) })
  const stored = [alarm('c', now), alarm('b', now - 500), alarm('a', now - 60_000)]
  vi.mocked(request).mockImplementation(async ({ data }) => {
    const { endTime, pageNum, pageSize } = asRecord(data)
    const found = stored.filter(({ time }) => time <= asNumber(endTime) * 1000)
    const [end, size] = [asNumber(pageNum) * asNumber(pageSize), asNumber(pageSize)]
    return { code: 200, message: '', data: { list: found.slice(end - size, end), total: found.length } }
  })

  const list = usePagedList(getAlarms, { size: 1 })
  await list.reload()
  // Later pages end one second after c's `beginTime`, so d, ten seconds younger, can't push c onto
  // page two again.
  stored.unshift(alarm('d', now + 10_000))
  while (list.status === 'more') await list.loadMore()
  expect(list.rows.map(({ id }) => id)).toEqual(['c', 'b', 'a'])
})
