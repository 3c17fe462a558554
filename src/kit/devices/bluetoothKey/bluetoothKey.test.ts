/*
 * Drives the key engine through the simulated phone and vehicle on fake timers, and checks result
 * codes, link state and calls to the back-end mocks. The engine keeps its state at module level,
 * so each test links to the vehicle before it runs and unlinks afterwards. Commands act only once
 * the link is up, which is why tests first advance the clock by two seconds.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bluetoothKeyEngine, bluetoothState, ERROR_CODE } from '.'
import { resetPhone, simulation } from '../simulation'

const vehicle = { carVin: 'LFM0000000000001', terminalId: 't1' }
const record = {
  read: vi.fn(async () => ({ isLocked: false })),
  changed: vi.fn(async () => {}),
}
const sendTask = vi.fn(async () => ERROR_CODE.TSP_SEND_SUCCESS)

const closeReader = {
  type: 'closeNFC',
  sendType: 'L5',
  sendParam: {},
  queryParam: {},
  carVin: vehicle.carVin,
}

beforeEach(() => {
  // Must come before `connectTo`, so that the connection delay runs on the fake clock.
  vi.useFakeTimers()
  resetPhone()
  Object.assign(simulation.permissions, { bluetooth: 'granted', location: 'granted' })
  bluetoothKeyEngine.setVehicleRecord(record)
  bluetoothKeyEngine.setTaskSender(sendTask)
  // The page that asks for the link closes at every login and change of language.
  const page = effectScope()
  page.run(() => bluetoothKeyEngine.connectTo(vehicle))
  page.stop()
})
afterEach(() => {
  // Without this the next `connectTo` would see the same `carVin` and return early, leaving the
  // old link in place.
  bluetoothKeyEngine.connectTo(undefined)
  vi.useRealTimers()
})

it('links within two seconds to what the back-end knows, and follows the vehicle out of reach and back', async () => {
  expect(bluetoothState.connectedState).toBe(false)
  await vi.advanceTimersByTimeAsync(2000)
  expect(bluetoothState).toMatchObject({ connectedState: true, vehicleLockStatus: false })

  simulation.bluetooth.isVehicleNear = false
  await vi.advanceTimersByTimeAsync(2000)
  expect(bluetoothState.connectedState).toBe(false)

  simulation.bluetooth.isVehicleNear = true
  await vi.advanceTimersByTimeAsync(2000)
  expect(bluetoothState.connectedState).toBe(true)
})

it.each([
  ['answered', 0, true, 1],
  ['doubled', 0, true, 1],
  ['late', 0, true, 1],
  ['refused', 1003, false, 0],
  ['unanswered', 1002, false, 0],
  ['dropped', 1001, false, 0],
] as const)('a lock command that is %s ends with code %i', async (commands, code, isLocked, changes) => {
  await vi.advanceTimersByTimeAsync(2000)
  record.changed.mockClear()
  simulation.bluetooth.commands = commands
  // Catching here turns the rejection into a value before the clock moves, so it is never
  // unhandled.
  const outcome = bluetoothKeyEngine.sendCommand({ type: 'lockCar' }).catch((reason) => reason)
  // Exactly the default command timeout, so an unanswered command has just been rejected with
  // 1002.
  await vi.advanceTimersByTimeAsync(10_000)

  expect(await outcome).toMatchObject({ code })
  expect(bluetoothState.vehicleLockStatus).toBe(isLocked)
  expect(record.changed).toHaveBeenCalledTimes(changes)
})

it('sends a task over Bluetooth first, and through the back-end only without a link to that vehicle', async () => {
  const outcome = async (request = closeReader) => {
    const sent = bluetoothKeyEngine.sendCommandOrTspTask(request).catch((reason) => reason)
    await vi.advanceTimersByTimeAsync(2000)
    return [(await sent).code, sendTask.mock.calls.length]
  }
  // No link exists yet, so the task goes to the back-end; the two seconds spent in `outcome` then
  // bring the link up for the next call.
  expect(await outcome()).toEqual([2001, 1])

  expect(await outcome()).toEqual([0, 1])
  expect(bluetoothState.nfcPhysicalCardState).toBe(false)
  expect(await outcome({ ...closeReader, carVin: 'another' })).toEqual([2001, 2])

  // A refusal is final, whereas a dropped link rejects with NOT_CONNECTED and so falls back to
  // `sendTask`.
  simulation.bluetooth.commands = 'refused'
  expect(await outcome()).toEqual([1003, 2])
  simulation.bluetooth.commands = 'dropped'
  expect(await outcome()).toEqual([2001, 3])
})

it('waits for a card to pair, and ends that at once', async () => {
  await vi.advanceTimersByTimeAsync(2000)
  const send = (type: string) =>
    bluetoothKeyEngine.sendCommandOrTspTask({ ...closeReader, type }).catch((reason) => reason)
  simulation.bluetooth.commands = 'unanswered'
  const pairing = send('openNFCVirtualCardPair')
  // Past the 10 s limit of other commands but within the 30 s of a pairing, so the pairing is
  // still pending.
  await vi.advanceTimersByTimeAsync(20_000)
  simulation.bluetooth.commands = 'answered'
  const ending = send('closeNFCVirtualCardPair')
  await vi.advanceTimersByTimeAsync(1000)
  // Ending aborts the pairing with 1003, which frees the queue for the closing command's own
  // answer.
  expect(await Promise.all([pairing, ending])).toMatchObject([{ code: 1003 }, { code: 0 }])
})
