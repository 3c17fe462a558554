import { isRecord } from '@/kit/data'
import type { HostInfo } from '@/kit/system'
import type { PhoneSide } from '.'

export type PhoneRequest = { ask: 'info' | 'goBack' } | { ask: 'post'; message: string }
export type PhoneMessage = { info: HostInfo } | { hook: string; data: unknown[] } | { isLeaving: boolean }

/**
 * Reaches the phone app by `postMessage`, for a document that a development server serves from another origin.
 * Development only: any page that framed a published document could pose as the phone.
 */
export function distantPhone(initialInfo: HostInfo): PhoneSide | undefined {
  if (window.parent === window || window.frameElement) return undefined
  let info = initialInfo
  let settleBack = (_isLeaving: boolean): void => {}
  const ask = (request: PhoneRequest) => window.parent.postMessage(request, '*')

  addEventListener('message', ({ source, data }: MessageEvent<PhoneMessage | null>) => {
    if (source !== window.parent || !isRecord(data)) return
    if ('hook' in data) return Reflect.get(window, data.hook)?.(...data.data)
    if ('isLeaving' in data) return settleBack(data.isLeaving)
    info = data.info
    // Makes code that has measured the window measure it again.
    dispatchEvent(new Event('resize'))
  })
  ask({ ask: 'info' })

  return {
    hasOpened: () => true,
    info: () => info,
    post: (message) => ask({ ask: 'post', message }),
    goBack: () =>
      new Promise((resolve) => {
        settleBack = resolve
        ask({ ask: 'goBack' })
      }),
  }
}
