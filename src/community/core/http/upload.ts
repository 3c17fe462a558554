import { parseJson } from '@/kit/data'
import { upload, withRequestKey } from '@/kit/network'
import { type CommunityHttpReply, readReply } from './reply'
import { apiAddress, sessionHeaders } from './request'

export interface FileToSend {
  /** See `uploadPaths` in `api/uploads`. */
  url: string
  file: string | Blob
  fields?: Record<string, string>
  onProgress?: (percent: number) => void
}

/** Uploads a file to the back-end. Resolves with a response, as `http` does. */
export async function sendFile({ url, ...file }: FileToSend): Promise<CommunityHttpReply> {
  const { status, data } = await upload({
    ...file,
    url: withRequestKey(apiAddress(url)).url,
    name: 'file',
    headers: sessionHeaders(),
  })
  return readReply({ status, data: parseJson(data) }, { url, method: 'POST', data: file.fields })
}
