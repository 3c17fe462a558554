import { parseJson } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { requireSameUser, trackLogin } from '@/kit/login'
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
  requireSameUser()
  const isLoggedIn = trackLogin()
  const { status, data } = await upload({
    ...file,
    url: withRequestKey(apiAddress(url)).url,
    name: 'file',
    headers: sessionHeaders(),
  })
  // What the file belongs to would otherwise be stored as the next member's.
  if (!isLoggedIn()) throw new Cancelled()
  return readReply({ status, data: parseJson(data) }, { url, method: 'POST', data: file.fields })
}
