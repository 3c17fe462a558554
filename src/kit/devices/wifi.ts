import { delay } from '@/kit/delay'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { callDevice, failure, unavailable } from './callDevice'
import { simulation } from './simulation'

const JOIN_DURATION_MS = 600
const HOME_NETWORK = 'Home-5G'

export const wifi = {
  /** "" when the phone is on no Wi-Fi or can't read its name. */
  currentName(): string {
    if (!WITH_STAND_INS) return ''
    const { network, hotspot } = simulation.wifi
    return { '': '', none: '', home: HOME_NETWORK, hotspot, instrument: simulation.instrument.ssid }[network]
  },

  /** Rejects when the hotspot is out of reach or refuses the password. An aborted join changes nothing. */
  async join(ssid: string, password: string, signal?: AbortSignal): Promise<void> {
    if (!WITH_STAND_INS) throw unavailable()
    if (simulation.wifi.network === 'hotspot' && simulation.wifi.hotspot !== ssid)
      simulation.wifi.network = 'none'
    simulation.wifi.hotspot = ssid
    await callDevice('wifiJoin', () => delay(JOIN_DURATION_MS))
    if (!(await isAdmitted(ssid, password))) throw failure(2, t('device.noWifi'))
    signal?.throwIfAborted()
    simulation.wifi.network = 'hotspot'
  },
}

/** Whether a device on the hotspot can be reached from the phone's current network. */
export const reachesHotspot = (): boolean =>
  WITH_STAND_INS && ['', 'hotspot'].includes(simulation.wifi.network)

async function isAdmitted(ssid: string, password: string): Promise<boolean> {
  const reply = await request({ url: '/sandbox/dashcam/hotspot', method: 'POST', data: { ssid, password } })
  return reply.data === true
}
