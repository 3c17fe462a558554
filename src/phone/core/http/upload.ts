/*
 * Uploads files as a form and turns the reply into an envelope or a rejection. The address decides
 * how much is sent along: only the app's own back-end gets the request key, the identity and token
 * headers, and credentials. The login is noted before sending and compared afterwards, because the
 * rider may change while the upload runs.
 */
import { asRecord, asText, isRecord, parseJson } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { loadingHider, showLoading as showIndicator } from '@/kit/feedback'
import { requireSameUser, trackLogin } from '@/kit/login'
import { upload, withRequestKey } from '@/kit/network'
import { t } from '@/kit/text'
import { type ApiEnvelope, readEnvelope, requestFailure, unanswered } from './reply'
import { addressOf, expire, identity, isOwnBackEnd, tokenHeader } from './request'
import { sessionToken } from './session'

export interface UploadFileOptions {
  /** A path of `BaseUrl`, or an absolute address. */
  url: string
  filePath?: string | Blob
  /** Several at once, in place of `filePath`. */
  files?: (string | Blob)[]
  /** The file's form field. */
  name?: string
  formData?: Record<string, string>
  showLoading?: boolean
  showMask?: boolean
}

/** Sends one file; resolves and rejects like `request`. */
export async function uploadFile(options: UploadFileOptions): Promise<ApiEnvelope> {
  const { url, filePath, files, name = 'file', formData, showLoading = true, showMask = true } = options
  const address = addressOf(url)
  const isOwn = isOwnBackEnd(address)
  if (isOwn) requireSameUser()
  // Read once before sending, so that a 401 can be matched to the token that was really used.
  const token = isOwn ? sessionToken() : ''
  const isLoggedIn = trackLogin()
  if (showLoading) showIndicator(t('app.loading'), { mask: showMask })
  const answer = await upload({
    url: isOwn ? withRequestKey(address).url : address,
    file: files ?? filePath ?? [],
    name,
    fields: formData,
    headers: isOwn ? { ...identity(), ...tokenHeader(token) } : {},
    credentials: isOwn,
  })
    .catch((reason: unknown) => {
      throw unanswered(t('app.appTip85'), asText(asRecord(reason).errMsg))
    })
    .finally(showLoading ? loadingHider() : undefined)
  // What the file belongs to would otherwise be stored as the next rider's.
  if (isOwn && !isLoggedIn()) throw new Cancelled()

  const body = parseJson(answer.data)
  // A reply that isn't a JSON object, such as a proxy's HTML page, is reported with its HTTP
  // status.
  if (!isRecord(body)) throw unanswered(t('app.appTip85'), `HTTP ${answer.status}`)

  const envelope = readEnvelope(body)
  // Both codes count as success.
  if (envelope.code === 200 || envelope.code === 1) return envelope
  // The second argument is false if no token was sent or another has been saved since, as after a
  // new login.
  if (envelope.code === 401) throw expire(envelope, token !== '' && token === sessionToken())
  throw requestFailure(envelope.message || t('app.appTip85'))
}
