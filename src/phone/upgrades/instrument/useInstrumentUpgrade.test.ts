/*
 * Plays the instrument upgrade through on a simulated phone and display, with fake time and a
 * mocked download. Each test begins with the package downloaded and the phone on the instrument's
 * Wi-Fi; from there the tests drop the network, start the upgrade or open the page anew. Opening
 * it anew plays an app that has ended: the old page's state is gone, and an upload can be resumed
 * only from what was stored.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { resetPhone, simulation } from '@/kit/devices/simulation'
import { openProtectedStorage } from '@/kit/storage/protected'
import { downloadFirmware } from './api'
import { STEP } from './model'
import { useInstrumentUpgrade } from './useInstrumentUpgrade'

// Showing the page runs the callback as a microtask, once the synchronous setup is through; hiding
// it does nothing.
vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('@/phone/store/useVehicleRecord', () => ({ currentVehicleIds: () => ({ carVin }) }))
vi.mock('./api')

const packageUrl = new URL('https://files.example.com/ic.bin')
const onUpgraded = vi.fn()
/**
 * Read at each call of the mocked currentVehicleIds, so a test can change the vehicle midway.
 */
let carVin: string
let page: VueWrapper | undefined
let upgrade: ReturnType<typeof useInstrumentUpgrade>

function openPage(): void {
  const options = { msgId: 'm1', onUpgraded }
  page?.unmount()
  page = mount({ setup: () => ((upgrade = useInstrumentUpgrade(packageUrl, options)), () => null) })
}

async function switchWifi(network: 'instrument' | ''): Promise<void> {
  simulation.wifi.network = network
  // Moves the fake time on far enough for the change to be noticed.
  await vi.advanceTimersByTimeAsync(6000)
}

beforeEach(async () => {
  await openProtectedStorage()
  vi.useFakeTimers()
  vi.clearAllTimers()
  vi.resetAllMocks()
  resetPhone()
  // Any slice is the whole again, so its text has the version line whichever part is read.
  const firmware: Blob = Object.assign(new Blob(), {
    slice: () => firmware,
    text: async () => 'FIRMWARE 2.1.25\n',
  })
  vi.mocked(downloadFirmware).mockResolvedValue(firmware)
  carVin = 'VIN'
  openPage()
  await upgrade.downloadPackage()
  await switchWifi('instrument')
})

it('asks for the Wi-Fi again when it drops before the start', async () => {
  expect([upgrade.step, upgrade.currentVersionStr]).toEqual([STEP.connected, '2.1.23'])
  await switchWifi('')
  expect(upgrade.step).toBe(STEP.joining)
})

it("finds the instrument when the phone doesn't tell the name of its Wi-Fi", async () => {
  simulation.instrument.ssid = ''
  await switchWifi('')
  expect(upgrade.step).toBe(STEP.joining)
  await switchWifi('instrument')
  expect(upgrade.step).toBe(STEP.connected)
})

it.each([
  ['installed', 'stays open', STEP.done, 1],
  ['installed', 'has ended meanwhile', STEP.done, 1],
  ['rolledBack', 'stays open', STEP.connected, 0],
  ['rolledBack', 'has ended meanwhile', STEP.ready, 0],
] as const)(
  'believes only the version that it reads after the restart: %s while the app %s',
  async (outcome, app, step, reports) => {
    simulation.instrument.upgrades = outcome
    void upgrade.startUpgrade()
    // Another vehicle becomes current during the upgrade; the report must still name VIN, for
    // which it began.
    carVin = 'another'
    await vi.advanceTimersByTimeAsync(5000)
    if (app !== 'stays open') openPage()
    expect(upgrade.step).toBe(STEP.restarting)

    await switchWifi('instrument')
    expect(upgrade.step).toBe(step)
    expect(onUpgraded).toHaveBeenCalledTimes(reports)
    const started = { carVin: 'VIN', msgId: 'm1', version: '2.1.25' }
    if (reports) expect(onUpgraded).toHaveBeenCalledWith(expect.objectContaining(started))
    // An upload whose outcome is known isn't resumed, be it installed or rolled back.
    openPage()
    expect(upgrade.step).toBe(STEP.ready)
  },
)

it('leaves a finished upload behind when the rider starts over', async () => {
  void upgrade.startUpgrade()
  await vi.advanceTimersByTimeAsync(5000)
  openPage()
  expect(upgrade.isResumed).toBe(true)
  upgrade.startOver()
  expect(upgrade.step).toBe(STEP.ready)
  // Starting over has to last: a page opened afterwards must not resume the old upload.
  openPage()
  expect(upgrade.step).toBe(STEP.ready)
})
