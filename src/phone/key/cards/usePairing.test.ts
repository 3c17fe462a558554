import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { toast } from '@/kit/feedback'
import { usePairing } from './usePairing'

const key = { openNFCVirtualCardPair: vi.fn(), closeNFCVirtualCardPair: vi.fn(async () => {}) }
const terminal = reactive({ taskData: {}, queryTaskData: async () => {} })
vi.mock('../useBlue', () => ({ useBlue: () => key }))
vi.mock('@/phone/store/terminal', () => ({ useTerminalStore: () => terminal }))
vi.mock('@/phone/ui/vehicle/guards', () => ({
  checkBindCar: () => true,
  checkWebServiceExpired: () => false,
}))
vi.mock('@/kit/feedback')
let leave = () => {}
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  onUnload: (run: () => void) => (leave = run),
}))

const report = (val: string) => (terminal.taskData = { REMOTE_NFC_VIR_CARD_UID_SET: { isRun: false, val } })
let pairing: ReturnType<typeof usePairing>

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  report('old')
  mount({ setup: () => ((pairing = usePairing()), () => null) })
})

it('takes the card that the vehicle reports after the window has closed', async () => {
  key.openNFCVirtualCardPair.mockResolvedValue({ code: 2002 })
  void pairing.pair()
  await vi.advanceTimersByTimeAsync(40_000)
  expect([pairing.cardUid.value, pairing.pair.isBusy]).toEqual(['', false])
  expect(key.closeNFCVirtualCardPair).toHaveBeenCalledOnce()

  report('new')
  await pairing.pair()
  expect(pairing.cardUid.value).toBe('new')
  expect(key.openNFCVirtualCardPair).toHaveBeenCalledOnce()
})

it('closes the window when the rider leaves, and says nothing about it', async () => {
  key.openNFCVirtualCardPair.mockReturnValue(
    new Promise((_, reject) =>
      key.closeNFCVirtualCardPair.mockImplementation(async () => reject(new Error('ended'))),
    ),
  )
  const attempt = pairing.pair()
  await vi.advanceTimersByTimeAsync(1000)
  leave()
  await attempt
  expect(key.closeNFCVirtualCardPair).toHaveBeenCalledOnce()
  expect(toast).not.toHaveBeenCalled()
})
