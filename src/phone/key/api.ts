import { asRecord } from '@/kit/data'
import type { VehicleReport } from '@/kit/devices'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { BASE_URL } from '@/phone/core/http'

/** Has the back-end pass a command on to the vehicle. */
export async function sendRemoteTask(task: object): Promise<void> {
  await requestQuietly('POST', BaseUrl.sendTask, task)
}

/** A real vehicle reports its changes over its own network; the simulated one has only the phone's. */
export async function reportSimulatedChange(carVin: string, change: Partial<VehicleReport>): Promise<void> {
  if (WITH_STAND_INS) {
    const url = `${BASE_URL.openApi}/sandbox/vehicle`
    const { status, data } = await request({ url, method: 'POST', data: { carVin, ...change } })
    if (status >= 500 || asRecord(data).code === 500) throw new Error('The change was not stored.')
  }
}
