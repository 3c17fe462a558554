import type { Failure } from '../failure'

// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

/** A promise that can be given up. */
export interface Task<T> extends Promise<T> {
  abort(): void
  onProgress?(listener: (percent: number) => void): void
}

export interface TransportFailure extends Failure {
  errMsg: string
  reason: 'network' | 'timeout' | 'abort'
}

export interface RequestOptions {
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  headers?: Record<string, string>
  /** GET: becomes the query. Otherwise the body, as JSON or as a form. */
  data?: unknown
  as?: 'json' | 'form'
  credentials?: boolean
  timeout?: number
}
export interface Reply {
  status: number
  headers: Record<string, string>
  /** Parsed JSON, or the text when it is none. */
  data: unknown
}
/** Every HTTP status resolves; only transport failure, time-out and abort reject, with a `TransportFailure`. */
export function request(_options: RequestOptions): Task<Reply> {
  return pending()
}

export interface UploadOptions {
  url: string
  /** A virtual path, a data URL or a file. */
  file: string | Blob
  name: string
  fileName?: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (percent: number) => void
}
export function upload(_options: UploadOptions): Task<{ status: number; data: string }> {
  return pending()
}

/** Resolves with a temporary path; 206 and 404 count as completed. */
export function download(_options: {
  url: string
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (percent: number) => void
}): Task<{ status: number; path: string }> {
  return pending()
}

/** An app sets its own once: the phone app and the community differ. */
export function setTimeouts(_limits: {
  request?: number
  upload?: number
  download?: number
  socket?: number
}): void {}

export interface NetworkStatus {
  isConnected: boolean
  /** "wifi", "4g", "none" … */
  networkType: string
}
export function networkStatus(): NetworkStatus {
  return pending()
}
export function onNetworkChange(_listener: (status: NetworkStatus) => void): () => void {
  return pending()
}
