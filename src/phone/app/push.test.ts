/*
 * Checks where a tapped push leads, and that one arriving while the app runs is passed on as a
 * notification.
 */
import { expect, it, vi } from 'vitest'
import { push, type PushMessage } from '@/kit/devices'
import { open, switchTab } from '@/phone/core/routes'
import { handlePushes } from './push'

vi.mock('@/kit/devices', () => ({ push: { on: vi.fn(), notify: vi.fn() } }))
vi.mock('@/kit/pages')

const VEHICLE_TAB = '/pages/home/userCar/userCar'
const CENTER = '/pages/home/userPage/messageCenter'
const DETAIL = '/pages/home/userPage/messageDetail'

it.each([
  [
    'a message',
    '{"bizType":"MSG_CENTER","bizId":42}',
    [DETAIL, { query: { msgId: '42' }, messages: { transmitData1: { msgId: '42' } } }],
  ],
  ['messages', { bizType: 'MSG_CENTER' }, [CENTER]],
  ['something else', { bizType: 'RIDE', bizId: 42 }, [VEHICLE_TAB]],
  ['nothing readable', 'MSG_CENTER', [VEHICLE_TAB]],
])('leads from a push about %s to its page', (_, payload, target) => {
  vi.clearAllMocks()
  // Comes after the mocks are cleared, so that push.on holds just this case's two registrations.
  handlePushes()
  const message: PushMessage = { title: '', content: '', payload }
  // Turns the recorded pairs of event and handler into an object, so the test can fire each event
  // itself.
  const handlers = Object.fromEntries(vi.mocked(push.on).mock.calls)
  handlers.receive?.(message)
  expect(push.notify).toHaveBeenCalledWith(message)
  handlers.click?.(message)
  // Joining both lists also proves that the other way of navigating wasn't used.
  expect([...vi.mocked(open).mock.calls, ...vi.mocked(switchTab).mock.calls]).toEqual([target])
})
