import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { failure } from './callDevice'
import { nativeModule, provideModule } from './nativeModules'

const MODULE = 'screen-projection'
const CONNECT_DELAY_MS = 1200

/** Shows the phone's navigation on the display of the vehicle with this plate. */
export function projectScreen(carNo: string): Promise<void> {
  const connect = nativeModule(MODULE)?.connect
  if (!connect) return Promise.reject(failure(1, t('device.noProjection')))
  return new Promise((resolve) => connect({ carNo }, () => resolve()))
}

if (WITH_STAND_INS) {
  provideModule(MODULE, { connect: (_, done) => void setTimeout(done, CONNECT_DELAY_MS, { code: 0 }) })
}
