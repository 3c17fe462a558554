import type { Failure } from '@/kit/failure'
import { t } from '@/kit/text'
import { type Device, simulation } from './simulation'
import './texts'

const LATE = 5000

export function failure(code: number, message: string): Failure {
  return { code, message }
}

/** Each device answers through here, so that it can be told to fail, to take its time or to hang. */
export async function answer<T>(device: Device, run: () => T | Promise<T>): Promise<T> {
  const fault = simulation.faults[device]
  if (fault === 'hangs') await new Promise(() => {})
  if (fault === 'late') await new Promise((resolve) => setTimeout(resolve, LATE))
  if (fault === 'fails') throw failure(2, t('device.failed'))
  return run()
}
