import { type ApiEnvelope, request, type RequestOptions } from './http'

/** A request without the loading indicator, for background work and for pages that show their own. */
export function requestQuietly(
  method: RequestOptions['method'],
  url: string,
  data: object = {},
  { once }: Pick<RequestOptions, 'once'> = {},
): Promise<ApiEnvelope> {
  return request({ method, url, data, once, showLoading: false })
}
