import { asList, asRecord, type DataRecord, parseJson } from '@/kit/data'
import { number, record, text } from '@/kit/fields'
import { request, upload } from '@/kit/network'
import { t } from '@/kit/text'

// The video service. It takes a file in parts, and never sees the member's session.

/** The back-end's permission to upload. */
export interface Grant {
  address: string
  headers: Record<string, string>
}

export const GRANT_EXPIRED = 401
const TIMEOUT_MS = 60_000

function contentOf(status: number, data: unknown): DataRecord {
  if (status !== 200) throw { code: status, message: t('videoEditor.failed') }
  return asRecord(data)
}

async function post({ address, headers }: Grant, path: string, data: DataRecord): Promise<DataRecord> {
  const reply = await request({
    url: `${address}/${path}`,
    method: 'POST',
    headers,
    data,
    timeout: TIMEOUT_MS,
  })
  return contentOf(reply.status, reply.data)
}

/** `resume` names an interrupted upload. If the service still has it, `received` lists the parts that have arrived. */
export const startUpload = (grant: Grant, file: { type: string; parts: number; resume: string }) =>
  post(grant, 'start', file).then(record({ uploadId: text, received: (parts) => asList(parts).map(number) }))

export async function sendPart(
  { address, headers }: Grant,
  { uploadId, index, bytes }: { uploadId: string; index: number; bytes: Blob },
  onProgress: (percent: number) => void,
): Promise<void> {
  const { status, data } = await upload({
    url: `${address}/part`,
    name: 'file',
    file: bytes,
    fields: { uploadId, index: String(index) },
    headers,
    timeout: TIMEOUT_MS,
    onProgress,
  })
  contentOf(status, parseJson(data))
}

/** The addresses are "" if the service names none. */
export const completeUpload = (grant: Grant, uploadId: string) =>
  post(grant, 'complete', { uploadId }).then(record({ fileId: text, videoUrl: text, coverUrl: text }))

export type CloudVideo = Awaited<ReturnType<typeof completeUpload>>
