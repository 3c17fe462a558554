import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { resetPhone, simulation } from '@/kit/devices/simulation'
import { downloadFirmware } from './api'
import { STEP } from './model'
import { useInstrumentUpgrade } from './useInstrumentUpgrade'

vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('./api')

const onUpgraded = vi.fn()
let upgrade: ReturnType<typeof useInstrumentUpgrade>

async function switchWifi(network: 'instrument' | ''): Promise<void> {
  simulation.wifi.network = network
  await vi.advanceTimersByTimeAsync(6000)
}

beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllTimers()
  vi.resetAllMocks()
  resetPhone()
  const firmware: Blob = Object.assign(new Blob(), {
    slice: () => firmware,
    text: async () => 'FIRMWARE 2.1.25\n',
  })
  vi.mocked(downloadFirmware).mockResolvedValue(firmware)
  const url = new URL('https://files.example.com/ic.bin')
  mount({ setup: () => ((upgrade = useInstrumentUpgrade(url, onUpgraded)), () => null) })
  await upgrade.downloadPackage()
  await switchWifi('instrument')
})

it('asks for the Wi-Fi again when it drops before the start', async () => {
  expect([upgrade.step, upgrade.currentVersionStr]).toEqual([STEP.connected, '2.1.23'])
  await switchWifi('')
  expect(upgrade.step).toBe(STEP.joining)
})

it.each([
  ['installed', STEP.done, [['2.1.25']]],
  ['rolledBack', STEP.connected, []],
] as const)(
  'believes only the version that it reads after the restart: %s',
  async (outcome, step, reports) => {
    simulation.instrument.upgrades = outcome
    void upgrade.startUpgrade()
    await vi.advanceTimersByTimeAsync(5000)
    expect(upgrade.step).toBe(STEP.restarting)
    await switchWifi('instrument')
    expect([upgrade.step, onUpgraded.mock.calls]).toEqual([step, reports])
  },
)
