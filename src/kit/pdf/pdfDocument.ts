import { getDocument, GlobalWorkerOptions, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import DocumentWorker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker'
import { files, releaseAddress, viewableAddress } from '@/kit/files'

/** Character maps, fonts and decoders that only some documents need; they are bundled with the app. */
const parts = import.meta.glob<string>(
  ['/node_modules/pdfjs-dist/{cmaps,standard_fonts,wasm}/*.{bcmap,pfb,ttf,wasm}'],
  { query: '?url&no-inline', import: 'default', eager: true, exhaustive: true },
)

class OwnParts {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const path = Object.keys(parts).find((known) => known.endsWith(`/${filename}`))
    return new Uint8Array(await (await files.read(parts[path ?? ''] ?? '')).arrayBuffer())
  }
}

/** Opens a document by its address or path. Call `close` to free it. */
export async function openPdf(path: string): Promise<{ pdf: PDFDocumentProxy; close: () => void }> {
  const address = await viewableAddress(path)
  const port = new DocumentWorker()
  GlobalWorkerOptions.workerPort = port
  const opening = getDocument({ url: address, BinaryDataFactory: OwnParts, useWorkerFetch: false })
  const close = (): void => {
    void opening.destroy().finally(() => port.terminate())
    releaseAddress(address)
  }
  try {
    return { pdf: await opening.promise, close }
  } catch (reason) {
    close()
    throw reason
  }
}
