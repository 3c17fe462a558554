/*
 * Drives a pairing attempt with the Bluetooth key, the back-end and the current vehicle all
 * mocked. `reported` holds the card that the back-end names for each terminal. The tests change it
 * while an attempt is running and move the fake clock on, so that the next poll, 2 s after the
 * last, finds it. Leaving the page is played by calling the callback that `onUnload` was given.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { getLastNfcTasks } from '@/phone/store/api'
import { currentVehicleIds } from '@/phone/store/useVehicleRecord'
import { listCard } from './unlistedCards'
import { usePairing } from './usePairing'

const key = { openNFCVirtualCardPair: vi.fn(), closeNFCVirtualCardPair: vi.fn(async () => {}) }
vi.mock('../useBlue', () => ({ useBlue: () => key }))
vi.mock('@/phone/store/api')
vi.mock('@/phone/store/useVehicleRecord')
vi.mock('./unlistedCards', () => ({ listCard: vi.fn(async () => ({ id: '7' })) }))
vi.mock('@/phone/ui/vehicle/guards', () => ({
  checkBindCar: () => true,
  checkWebServiceExpired: () => false,
}))
vi.mock('@/kit/feedback')
let leave = () => {}
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  // Keeps the callback of the mounted page, so that calling `leave()` acts as its unloading.
  onUnload: (run: () => void) => (leave = run),
}))

const ids = (terminalId: string) => ({ carVin: '', carUuid: '', terminalId })
/** The last card of each vehicle, by its terminal. */
let reported: Record<string, string>
let pairing: ReturnType<typeof usePairing>

beforeEach(() => {
  vi.useFakeTimers()
  // Clears the recorded calls only; an implementation that a test has set stays for the next one.
  vi.clearAllMocks()
  reported = { red: 'old', blue: 'other' }
  vi.mocked(getLastNfcTasks).mockImplementation(async (terminalId) => ({
    REMOTE_NFC_VIR_CARD_UID_SET: { isRun: false, hasFailed: false, val: reported[terminalId] },
  }))
  vi.mocked(currentVehicleIds).mockReturnValue(ids('red'))
  mount({ setup: () => ((pairing = usePairing()), () => null) })
})

it('takes the card that the vehicle reports after the window has closed', async () => {
  // A result without `cardUid` makes `pair` poll the back-end instead.
  key.openNFCVirtualCardPair.mockResolvedValue({ code: 2002 })
  void pairing.pair()
  // Beyond the 30 s of polling: the attempt has failed by then and closed the window.
  await vi.advanceTimersByTimeAsync(40_000)
  expect([pairing.cardUid.value, pairing.pair.isBusy]).toEqual(['', false])
  expect(key.closeNFCVirtualCardPair).toHaveBeenCalledOnce()

  reported.red = 'new'
  await pairing.pair()
  expect(pairing.cardUid.value).toBe('new')
  // Still one call: the late card was found before a second window was opened.
  expect(key.openNFCVirtualCardPair).toHaveBeenCalledOnce()
})

it('takes a card that had been paired before and deleted, unless the vehicle refuses it', async () => {
  const report = (state: { isRun?: boolean; hasFailed?: boolean }) =>
    vi.mocked(getLastNfcTasks).mockResolvedValue({
      REMOTE_NFC_VIR_CARD_UID_SET: { isRun: false, hasFailed: false, val: 'old', ...state },
    })
  key.openNFCVirtualCardPair.mockResolvedValue({ code: 2002 })
  void pairing.pair()
  // At first "old" is the card known from before, so it isn't taken. The running task clears that
  // memory, and the failed one yields no UID. When "old" is then reported as done, it differs from
  // the cleared value and counts as new. Each 3 s step contains at least one poll.
  for (const state of [{}, { isRun: true }, { hasFailed: true }]) {
    report(state)
    await vi.advanceTimersByTimeAsync(3000)
    expect(pairing.cardUid.value).toBe('')
  }
  report({})
  await vi.advanceTimersByTimeAsync(3000)
  expect(pairing.cardUid.value).toBe('old')
})

it('closes the window when the rider leaves, and says nothing about it', async () => {
  // The opening stays pending until the window is closed, which rejects it. `pair` then sees that
  // the rider has left and returns without closing a second time.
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

it('lists a card that the vehicle reports only after the rider has left', async () => {
  key.openNFCVirtualCardPair.mockResolvedValue({ code: 2002 })
  const attempt = pairing.pair()
  await vi.advanceTimersByTimeAsync(1000)
  leave()
  await vi.advanceTimersByTimeAsync(5000)
  reported.red = 'new'
  // The polls at 2, 4 and 6 s saw only the old card; the one at 8 s finds the new one, though the
  // page was left after 1 s.
  await vi.advanceTimersByTimeAsync(5000)
  await attempt
  expect(listCard).toHaveBeenCalledExactlyOnceWith('red', 'new')
})

it('pairs the vehicle that it began with when another one becomes current', async () => {
  key.openNFCVirtualCardPair.mockResolvedValue({ code: 2002 })
  const attempt = pairing.pair()
  await vi.advanceTimersByTimeAsync(1000)
  // The attempt took its vehicle at the start, so the polls go on asking about red.
  vi.mocked(currentVehicleIds).mockReturnValue(ids('blue'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(pairing.cardUid.value).toBe('')

  reported.red = 'new'
  await vi.advanceTimersByTimeAsync(5000)
  await attempt
  expect(listCard).toHaveBeenCalledExactlyOnceWith('red', 'new')
})
