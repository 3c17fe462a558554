import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { webStorage } from '@/kit/storage'
import { http } from '@/community/core/http'
import { useCardWriter } from './useCardWriter'

vi.mock('@/kit/feedback')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/delay')
vi.mock('@/community/ui/share/pageShare')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

async function visit(content: string, day = '2999-12-31') {
  const data = { code: 200, msg: 'ok', data: { day, content } }
  vi.spyOn(http, 'post').mockResolvedValue({ statusCode: 200, data, header: {}, config: { url: '' } })
  const writer = useCardWriter('1')
  await writer.occasion.reload()
  await nextTick()
  return writer
}

beforeEach(() => webStorage.clear())

it('shows the card as it was sent last, and a change to it only until writing closes', async () => {
  expect((await visit('一路平安')).content.value).toBe('一路平安')
  const writer = await visit('一路顺风')
  expect(writer.content.value).toBe('一路顺风')

  writer.content.value = '一路顺风，早点回来'
  await nextTick()
  expect((await visit('一路顺风')).content.value).toBe('一路顺风，早点回来')
  expect((await visit('一路顺风', '2000-01-01')).content.value).toBe('一路顺风')
})
