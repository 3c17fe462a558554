import { beforeEach, expect, it, vi } from 'vitest'
import { failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import { queryOrder } from '@/community/api/payments'
import { buyWithPoints } from './payments'
import './texts'

vi.mock('@/community/api/payments')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

const lost = { code: 0, message: '网络繁忙', isUnanswered: true }
const refused = { code: 400, message: '积分不足' }

beforeEach(() => webStorage.clear())

it.each([
  ['the answer is lost, but the order is paid', [lost], [true], ['支付成功'], 1],
  ['it is refused, and then affordable', [refused, 'ok'], [false], ['积分不足', 'ok'], 2],
  [
    'it was paid, though at first nobody could tell',
    [lost],
    [lost, true],
    ['网络繁忙', '上次的支付已成功，未重复扣除'],
    1,
  ],
  ['it proves unpaid', [lost, 'ok'], [lost, false], ['网络繁忙', 'ok'], 2],
  ['still nobody can tell', [lost], [lost, lost], ['网络繁忙', '网络繁忙'], 1],
])('pays with points once when %s', async (_, payments, queries, told, orderCount) => {
  const replies = (outcomes: unknown[]) =>
    outcomes.reduce<ReturnType<typeof vi.fn>>(
      (mock, outcome) =>
        typeof outcome === 'object'
          ? mock.mockRejectedValueOnce(outcome)
          : mock.mockResolvedValueOnce(outcome),
      vi.fn(),
    )
  vi.mocked(queryOrder).mockImplementation(replies(queries))
  const [createOrder, pay] = [vi.fn().mockResolvedValue('A1'), replies(payments)]

  const heard: string[] = []
  for (const _try of told) {
    const buying = buyWithPoints({ name: 'board:7', createOrder, pay })
    heard.push(await buying.then(({ info }) => info, failureText))
  }
  expect(heard).toEqual(told)
  expect(createOrder).toHaveBeenCalledTimes(orderCount)
})
