import type { Failure } from '@/kit/failure'

/** A promise that can be aborted. */
export interface Task<T> extends Promise<T> {
  abort(): void
}

/** `message` is for the user, `errMsg` for logs. */
export interface TransportFailure extends Failure {
  errMsg: string
  reason: 'network' | 'timeout' | 'abort'
}

export interface RequestOptions {
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  headers?: Record<string, string>
  /** GET: becomes the query. Otherwise the body, as JSON or as a form; a text is sent as it is. */
  data?: unknown
  as?: 'json' | 'form'
  credentials?: boolean
  timeout?: number
  /** For a response of megabytes: the browser collects it off the main thread, which takes a little longer. */
  isLarge?: boolean
}

export interface Reply {
  status: number
  /** Header names are in lower case. */
  headers: Record<string, string>
  /** The parsed JSON, or the raw text if it isn't JSON. */
  data: unknown
}

export interface UploadOptions {
  url: string
  /** A path, a data URL or a file; several are sent under one field name. */
  file: string | Blob | (string | Blob)[]
  name: string
  fileName?: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  credentials?: boolean
  /** How long it may go without progress, in milliseconds. */
  timeout?: number
  onProgress?: (percent: number) => void
}

export interface DownloadOptions {
  url: string
  headers?: Record<string, string>
  /** How long it may go without progress, in milliseconds. */
  timeout?: number
  onProgress?: (percent: number) => void
}

export interface NetworkStatus {
  isConnected: boolean
  /** "wifi", "4g", "none" … */
  networkType: string
}
