import { delay } from '@/kit/delay'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { failure, unavailable } from './callDevice'
import { simulation } from './simulation'

const RESPONSE_DELAY_MS = 200
const RESTART_MS = 4000
const PERCENT_PER_BLOCK = 5

/** Every exchange needs the instrument's own Wi-Fi, which can drop at any time. */
async function exchange(): Promise<void> {
  await delay(RESPONSE_DELAY_MS)
  const isUp = simulation.wifi.network === 'instrument' && Date.now() >= simulation.instrument.restartsUntil
  if (!isUp) throw failure(2, t('device.instrument.lost'))
}

/** The vehicle's instrument cluster, reached over its own Wi-Fi. */
export const instrument = {
  /** Rejects while it is out of reach or restarting. */
  async readVersion(): Promise<string> {
    if (!WITH_STAND_INS) throw unavailable()
    await exchange()
    return simulation.instrument.version
  },

  /** Resolves with the package's version once the instrument has it all. It then restarts, which ends its Wi-Fi. */
  async install(
    firmware: Blob,
    onProgress: (percent: number) => void,
    signal?: AbortSignal,
  ): Promise<string> {
    if (!WITH_STAND_INS) throw unavailable()
    const { upgrades } = simulation.instrument
    const version = /^FIRMWARE (\S+)\n/.exec(await firmware.slice(0, 64).text())?.[1]
    if (!version) throw failure(3, t('device.instrument.refused'))

    for (let percent = PERCENT_PER_BLOCK; percent <= 100; percent += PERCENT_PER_BLOCK) {
      if (upgrades === 'dropped' && percent > 40) simulation.wifi.network = ''
      await exchange()
      signal?.throwIfAborted()
      onProgress(percent)
    }
    if (upgrades !== 'rolledBack') simulation.instrument.version = version
    simulation.instrument.restartsUntil = Date.now() + RESTART_MS
    simulation.wifi.network = ''
    return version
  },
}
