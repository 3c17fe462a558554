import { copyText } from '@/kit/devices/clipboard'
import { failureText } from '@/kit/failure'
import { previewImages, toast } from '@/kit/feedback'
import { viewableAddress } from '@/kit/files'
import { t } from '@/kit/text'
import { host } from '@/kit/webview'
import { postToPhone, type ShareScene } from '@/kit/webview/bridge'
import { callPhone } from './calls'

export { callPhone } from './calls'
export { answerPhone } from './phoneHooks'

export interface PreviewOptions {
  urls: string[]
  /** An index or an address. */
  current?: number | string
  indicator?: 'number' | 'none'
}

/** A text to copy, or a page to share in WeChat. */
type AppMessage =
  [action: 'copy', text: string] | [scene: ShareScene, summary: string, link: string, title: string]

/** Asks the phone to copy or share; the phone shows the outcome. Outside the phone app, the browser copies. */
export function postAppMessage(...message: AppMessage): void {
  if (message[0] !== 'copy') {
    const [scene, summary, href, title] = message
    postToPhone({ action: 'share', payload: { scene, href, summary, title } })
  } else if (host.isPhone()) {
    postToPhone({ action: 'copy', payload: { summary: message[1] } })
  } else {
    copyText(message[1]).then(
      () => toast({ text: t('share.copied'), icon: 'success' }),
      (reason) => toast(failureText(reason)),
    )
  }
}

/** Shows pictures full screen; inside the phone app they also cover its bars. Rejects if they can't be shown. */
export async function previewImage(options: PreviewOptions): Promise<void> {
  if (!host.isPhone()) return previewImages(options)
  const { urls, current, indicator } = options
  // The phone can't read the paths of pictures that were picked in this document.
  const pictures = await Promise.all(urls.map(viewableAddress))
  const start = typeof current === 'string' ? urls.indexOf(current) : current
  await callPhone({ method: 'previewImage', options: { urls: pictures, current: start, indicator } })
}
