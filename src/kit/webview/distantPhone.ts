import { isRecord } from '@/kit/data'
import type { HostInfo } from '@/kit/system'
import type { PhoneSide } from '.'

export type PhoneRequest = { ask: 'info' | 'goBack' } | { ask: 'post'; message: string }
export type PhoneMessage = { info: HostInfo } | { hook: string; data: unknown[] }

/**
 * The phone around a document that a developer's server gives it: the same as ever, by messages. No published document
 * may have this, or every page that frames it could play the phone.
 */
export function distantPhone(uncovered: HostInfo): PhoneSide | undefined {
  if (window.parent === window || window.frameElement) return undefined
  let info = uncovered
  const ask = (request: PhoneRequest) => window.parent.postMessage(request, '*')

  addEventListener('message', ({ source, data }: MessageEvent<PhoneMessage | null>) => {
    if (source !== window.parent || !isRecord(data)) return
    if ('hook' in data) return Reflect.get(window, data.hook)?.(...data.data)
    info = data.info
    // Whoever has measured the window looks again.
    dispatchEvent(new Event('resize'))
  })
  ask({ ask: 'info' })

  return {
    info: () => info,
    post: (message) => ask({ ask: 'post', message }),
    goBack: () => ask({ ask: 'goBack' }),
  }
}
