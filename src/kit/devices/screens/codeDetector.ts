import { BarcodeDetector, type BarcodeFormat, prepareZXingModule } from 'barcode-detector/ponyfill'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { CodeKind } from '../scanner'

const FORMATS: Record<CodeKind, BarcodeFormat> = { qr: 'qr_code', bar: 'linear_codes' }

// The library would otherwise fetch its decoder from a third party.
prepareZXingModule({ overrides: { locateFile: () => decoderUrl } })

/** Returns a function that reads the code in a video's current frame, if there is one. */
export function createCodeDetector(kinds: CodeKind[]) {
  const detector = new BarcodeDetector({ formats: kinds.map((kind) => FORMATS[kind]) })
  return async (video: HTMLVideoElement): Promise<string | undefined> =>
    (await detector.detect(video))[0]?.rawValue
}
