import { Cancelled } from '@/kit/failure'
import { answer } from './answer'
import { guard } from './permissions'
import { showScanner } from './screens'
import { simulation } from './simulation'

export type CodeKind = 'qr' | 'bar'

export interface ScanOptions {
  /** Both unless it is given. */
  kinds?: CodeKind[]
  permissionType?: string
}

/** The code's text, unchanged. Leaving the scanner rejects. */
export async function scanCode(options: ScanOptions = {}): Promise<string> {
  await guard('scanCode', ['camera'], options.permissionType)
  const { answer: given, code } = simulation.scanner
  const text = await answer('scanner', () => {
    if (given === 'ask') return showScanner(options.kinds)
    return given === 'code' ? code : undefined
  })
  if (!text) throw new Cancelled()
  return text
}
