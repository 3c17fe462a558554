import { type ApiEnvelope, request, type RequestOptions } from './http'

/** A request without an indicator: nobody waits for it, or the page shows by itself that it loads. */
export function ask(method: RequestOptions['method'], url: string, data: object = {}): Promise<ApiEnvelope> {
  return request({ method, url, data, showLoading: false })
}
