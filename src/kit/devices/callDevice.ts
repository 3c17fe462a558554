import { delay } from '@/kit/delay'
import type { Failure } from '@/kit/failure'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { type Device, simulation } from './simulation'
import './texts'

const LATE_RESPONSE_MS = 5000

export function failure(code: number, message: string): Failure {
  return { code, message }
}

/** For what needs a native shell, where there is none. */
export const unavailable = (): Failure => failure(2, t('device.unavailable'))

/** Every device call goes through here, so that the simulation can make it fail, respond late or hang. */
export async function callDevice<T>(device: Device, run: () => T | Promise<T>): Promise<T> {
  if (WITH_STAND_INS) {
    const fault = simulation.faults[device]
    if (fault === 'hangs') await new Promise(() => {})
    if (fault === 'late') await delay(LATE_RESPONSE_MS)
    if (fault === 'fails') throw failure(2, t('device.failed'))
  }
  return run()
}
