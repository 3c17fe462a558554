import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { onPullDownRefresh } from '@/kit/pages'
import { http } from '@/community/core/http'
import { useMentions } from './useMentions'

vi.mock('@/kit/pages')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/reloadAfter')
vi.mock('../useMessageReply', () => ({ useMessageReply: () => ({}) }))

it('adds what a refresh brings below the shown rows, without a post that was deleted meanwhile', async () => {
  let ids = [1, 2]
  vi.spyOn(http, 'post').mockImplementation(async () => ({
    statusCode: 200,
    header: {},
    config: { url: '' },
    data: { code: 200, msg: 'ok', data: { notice: ids.map((id) => ({ id, thread: { id: id * 10 } })) } },
  }))
  const scope = effectScope()
  const { list } = scope.run(useMentions)!
  await list.reload()

  ids = [3, 1, 2]
  const refreshed = vi.mocked(onPullDownRefresh).mock.calls[0]?.[0]()
  bus.emit('postRemoved', '10')
  await refreshed
  expect(list.rows.map(({ id }) => id)).toEqual(['2', '3'])
  scope.stop()
})
