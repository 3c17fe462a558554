import { Cancelled } from '@/kit/failure'
import { WITH_STAND_INS } from '@/kit/standIns'
import { callDevice } from './callDevice'
import { guard } from './permissions'
import { showScanner } from './screens'
import { simulation } from './simulation'

export type CodeKind = 'qr' | 'bar'

export interface ScanOptions {
  /** Defaults to both. */
  kinds?: CodeKind[]
  permissionType?: string
  /** The code that the simulated phone is held over, unless the simulation has one of its own. */
  preset?: string
}

/** Resolves with the code's raw text; rejects when the user leaves the scanner. */
export async function scanCode(options: ScanOptions = {}): Promise<string> {
  await guard('scanCode', ['camera'], options.permissionType)
  const { answer: given, code: held } = WITH_STAND_INS ? simulation.scanner : { answer: 'ask', code: '' }
  const code = held || options.preset
  const text = await callDevice('scanner', () => {
    if (given === 'ask') return showScanner(options.kinds, code)
    return given === 'code' ? code : undefined
  })
  if (!text) throw new Cancelled()
  return text
}
