import { isRecord, parseJson } from '@/kit/data'
import { delay } from '@/kit/delay'
import { startTask, timeouts } from './task'
import type { Reply, RequestOptions, Task } from './types'

const contentTypes = { json: 'application/json', form: 'application/x-www-form-urlencoded' }

/** Every HTTP status resolves; only transport failure, time-out and abort reject, with a `TransportFailure`. */
export function request({ url, method = 'GET', data, as = 'json', ...options }: RequestOptions): Task<Reply> {
  return startTask(options.timeout ?? timeouts.request, async (signal) => {
    const hasBody = method !== 'GET' && data !== undefined
    const response = await fetch(hasBody ? url : withQuery(url, encodeFields(data)), {
      method,
      headers: hasBody ? withContentType(options.headers, contentTypes[as]) : options.headers,
      body: hasBody ? encodeBody(data, as) : undefined,
      credentials: options.credentials ? 'include' : 'same-origin',
      signal,
    })
    const text = await (options.isLarge ? readLarge(response) : response.text())
    const json = parseJson(text)
    return {
      status: response.status,
      get headers() {
        return Object.fromEntries(response.headers)
      },
      data: json === undefined ? text : json,
    }
  })
}

/** Decoding megabytes is a task of its own, so that touches get through before they are parsed. */
async function readLarge(response: Response): Promise<string> {
  const blob = await response.blob()
  const text = await blob.text()
  await delay(0)
  return text
}

/** Returns a plain record, which `fetch` reads faster than `Headers`. */
function withContentType(headers: Record<string, string> = {}, type: string): Record<string, string> {
  const hasOwn = Object.keys(headers).some((name) => name.toLowerCase() === 'content-type')
  return hasOwn ? headers : { ...headers, 'content-type': type }
}

function encodeBody(data: unknown, as: 'json' | 'form'): string {
  if (typeof data === 'string') return data
  return as === 'form' ? encodeFields(data) : JSON.stringify(data)
}

function withQuery(url: string, query: string): string {
  return query ? url + (url.includes('?') ? '&' : '?') + query : url
}

/** Fields without a value are left out; a list of plain values is joined by commas, other structures are JSON. */
function encodeFields(data: unknown): string {
  const fields = new URLSearchParams()
  for (const [name, value] of Object.entries(isRecord(data) ? data : {})) {
    if (value === undefined || value === null) continue
    const isStructure = isRecord(value) || (Array.isArray(value) && value.some(isRecord))
    fields.append(name, isStructure ? JSON.stringify(value) : String(value))
  }
  return fields.toString()
}
