import { bus } from '@/kit/bus'
import { asRecord, asText, isRecord } from '@/kit/data'
import { loadingHider, showLoading as showIndicator, toast } from '@/kit/feedback'
import { requireSameUser } from '@/kit/login'
import { request as send, type Task, withRequestKey } from '@/kit/network'
import { getLanguage, t } from '@/kit/text'
import { settings } from '../settings'
import { BASE_URL, ENV, userTokenStr } from './environment'
import { type ApiEnvelope, readEnvelope, requestFailure, unanswered } from './reply'
import { buildRsaParamBody } from './rsa'
import { endSession, savedUser, sessionToken, startSession } from './session'

declare module '@/kit/bus' {
  interface BusEvents {
    LOGIN_TOKEN_TIMEOUT: []
  }
}

export interface RequestOptions {
  /** A path of `BaseUrl`, or an absolute address. */
  url: string
  data?: object | string
  /** POST sends JSON, POST_FORM the fields of a form. */
  method?: 'GET' | 'POST' | 'POST_FORM'
  showLoading?: boolean
  loadingText?: string
  showMask?: boolean
  timeout?: number
  /** The response may have megabytes. */
  isLarge?: boolean
  header?: Record<string, string>
  /**
   * Stores a record or moves money: until an answer comes, the rider's next try counts as the same wish. Name the wish
   * itself where `data` has more than that, such as a password.
   */
  once?: true | object
  /** The session ends with what this changes, so a 401 answers a repeat: it resolves. */
  endsSession?: boolean
  /** false: a login that only finds out whether the password is right. */
  keepsSession?: boolean
  /** Receives the running request, so that it can be aborted. */
  requestTaskCallback?: (task: Pick<Task<unknown>, 'abort'>) => void
  /** Forces or forbids encrypting the body; by default the path decides. */
  encrypt?: boolean
}

/** Paths that are polled, or whose responses contain a secret. */
const UNLOGGED = [
  '/getCurrentUserUnreadAlarmState',
  '/queryAfterSalesFeedbackUnReadCount',
  '/saveAppClient',
  '/otaApp/queryTaskCount',
  '/otaApp/queryPartsList',
  '/appOpt/blueLog',
  '/getAutoLoginUrl',
  '/acquireVerifyCode',
  '/getRidingTeamInfo',
  '/getTeamMemberDetail',
]

/**
 * Sends a request and resolves with the envelope, whose `data` is unchecked: read it with `dataOf`, `rowsOf` or
 * `pageOf`. Rejects with `{code, message}`; the message can be shown to the rider.
 */
export async function request(options: RequestOptions): Promise<ApiEnvelope> {
  const { showLoading = true, showMask = true, loadingText } = options
  if (!showLoading) return exchange(options)
  showIndicator(loadingText ?? t('app.loading'), { mask: showMask })
  // By the time of the answer, the rider may be on another page that shows its own.
  return exchange(options).finally(loadingHider())
}

async function exchange(options: RequestOptions): Promise<ApiEnvelope> {
  const { url, method = 'GET', header, timeout = 15_000, isLarge, endsSession, keepsSession = true } = options
  const address = addressOf(url)
  const isOwn = isOwnBackEnd(address)
  const token = isOwn ? sessionToken() : ''
  if (isOwn && method !== 'GET') requireSameUser()
  const keyed = isOwn && method !== 'GET' ? withRequestKey(address, wishOf(options)) : undefined

  const task = send({
    url: keyed?.url ?? address,
    method: method === 'GET' ? 'GET' : 'POST',
    as: method === 'POST_FORM' ? 'form' : 'json',
    data: bodyOf(options),
    headers: isOwn ? { ...identity(), Gpscorrecttype: '2', ...header, ...tokenHeader(token) } : header,
    credentials: isOwn,
    timeout,
    isLarge,
  })
  options.requestTaskCallback?.(task)

  const { status, data } = await task.catch((reason: unknown) => {
    const errMsg = asText(asRecord(reason).errMsg)
    console.error('http reqeust error:', url, errMsg)
    throw unanswered(t('app.requestFailed'), errMsg)
  })
  if (status !== 200 || !isRecord(data)) throw unanswered(t('app.appTip88'), `HTTP ${status}`)
  keyed?.answered()

  const envelope = { ...readEnvelope(data), isRepeat: keyed?.isRepeat }
  if (isOwn && keepsSession) keepSession(envelope)
  log(url, envelope)
  if (isAccepted(envelope) || (endsSession && envelope.code === 401)) return envelope
  if (envelope.code === 401) throw expire(envelope, token !== '' && token === sessionToken())
  throw requestFailure(envelope.message || t('app.appTip88'))
}

const wishOf = ({ once, data }: RequestOptions): unknown =>
  once && [savedUser()?.userId, once === true ? data : once]

/** The headers that identify this app. */
export function identity(): Record<string, string> {
  return { appId: settings.appId, tenantId: settings.tenantId, Locale: getLanguage() }
}

export function tokenHeader(token: string): Record<string, string> {
  return token ? { 'x-auth-token': token } : {}
}

const isMapService = (url: string): boolean => /^\/?amapApi\//.test(url)
const isAbsolute = (url: string): boolean => /^https?:/i.test(url)

export function addressOf(url: string): string {
  if (isAbsolute(url)) return url
  return isMapService(url) ? BASE_URL.amapApi + url.replace(/^\/?amapApi/, '') : BASE_URL.openApi + url
}

/** Only our own back-end gets the token, and only its responses may change the session. */
export function isOwnBackEnd(address: string): boolean {
  return address.startsWith(`${BASE_URL.openApi}/`) && !address.startsWith(`${BASE_URL.amapApi}/`)
}

function bodyOf({ url, data = {}, encrypt }: RequestOptions): unknown {
  if (!isEnciphered(url, data, encrypt)) return data
  try {
    return buildRsaParamBody(data)
  } catch (reason) {
    const errMsg = reason instanceof Error ? reason.message : 'RSA encrypt failed'
    console.error('RSA encrypt request failed:', url, errMsg)
    throw requestFailure(t('app.requestFailed'), errMsg)
  }
}

function isEnciphered(url: string, data: unknown, wish?: boolean): boolean {
  if (wish === false) return false
  if (isRecord(data) && data.__encrypted && data.rsaParam) return true
  if (wish) return true
  if (!settings.encryptRequests || isAbsolute(url) || isMapService(url) || url.includes('/amapApi/'))
    return false
  return url.includes('/openApi/') || url.includes('/testOpenApi/')
}

/** Any response with a user and a token is saved as the session. */
function keepSession({ code, data }: ApiEnvelope): void {
  const { user, token } = asRecord(data)
  if (code === 200 && isRecord(user) && token) startSession({ ...user, [userTokenStr]: asText(token) })
}

function isAccepted({ infocode, code }: ApiEnvelope): boolean {
  return infocode === undefined ? [200, 1, 3001].includes(code) : infocode === '10000'
}

let farewells = 0

/** For what ends the session and tells the rider why: until it is done, a 401 neither speaks nor leads to the login. */
export async function untilFarewell<Result>(run: () => Promise<Result>): Promise<Result> {
  farewells++
  try {
    return await run()
  } finally {
    farewells--
  }
}

/** Handles a 401. `endsSession` is false for a late response to an earlier session, which must not end this one. */
export function expire(envelope: ApiEnvelope, endsSession: boolean): ApiEnvelope {
  bus.emit('LOGIN_TOKEN_TIMEOUT')
  if (!endsSession || farewells) return envelope
  endSession()
  // Shown here because a background request shows no failure, and the rider must learn why the login page opened.
  toast({ text: t('app.appTip84'), duration: 3000 })
  return { ...envelope, message: t('app.appTip84') }
}

function log(url: string, envelope: ApiEnvelope): void {
  if (ENV === 'prod') return
  const isSecret = UNLOGGED.some((path) => url.includes(path)) || 'token' in asRecord(envelope.data)
  if (!isSecret) console.info(url, envelope)
}
