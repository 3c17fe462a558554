/*
 * Turns messages from the document into actions on the phone: running a listed function, sharing a
 * link, copying a text or reloading. Fields are read through converters such as `asRecord` and
 * `asText`, since a message can have any shape. Only a `uni` message is answered, through `call`
 * and under its own id. No message waits for the one before it, so they start in order but can
 * finish in another.
 */
import { asList, asNumber, asRecord, asText, type DataRecord } from '@/kit/data'
import { copyText, share } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { previewImages, toast } from '@/kit/feedback'
import { byAddress } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import type { DocumentHooks } from '@/kit/webview/bridge'

const LOGO = '/static/img/logo.png'
const WEB_PAGE = '/pages/webview/webview'

interface Host {
  call: <Hook extends keyof DocumentHooks>(hook: Hook, ...data: DocumentHooks[Hook]) => void
  reloadPage: (pageRoute?: string) => void
}

/** Returns the handler for messages from the web view. It runs them in order and ignores unknown ones. */
export function createBridge({ call, reloadPage }: Host): (messages: unknown[]) => void {
  // Reports the outcome first and the completion second. If the function for id 3 rejects, the
  // document gets `onAppUniFail` with the reason as JSON, then `onAppUniComplete` without a
  // result.
  async function answer(message: DataRecord): Promise<void> {
    const id = asNumber(message.id)
    const run = phoneFunction(asText(message.method), asRecord(message.options))
    let result: string | undefined
    try {
      if (run) result = JSON.stringify(await run())
      call(run ? 'onAppUniSuccess' : 'onAppUniFail', id, result)
    } catch (reason) {
      call('onAppUniFail', id, JSON.stringify(reason))
    }
    call('onAppUniComplete', id, result)
  }

  return (messages) => {
    for (const message of messages.map(asRecord)) {
      const payload = asRecord(message.payload)
      if (message.action === 'uni' && message.method) void answer(message)
      else if (message.action === 'share') void shareCard(payload)
      else if (message.action === 'copy') void copy(asText(payload.summary))
      else if (message.action === 'reloadPage') reloadPage(asText(message.pageRoute) || undefined)
    }
  }
}

/** The phone functions that a document may call; undefined for any other. */
function phoneFunction(method: string, options: DataRecord): (() => unknown) | undefined {
  const url = asText(options.url)
  if (method === 'previewImage') return () => preview(options)
  if (method === 'getSystemInfo') return readSystemInfo
  // Compares the whole path before the query: a test for the prefix would also let
  // '/pages/webview/webview2' through. What `open` resolves with is dropped, because the result
  // gets serialized.
  if (method === 'navigateTo' && url.split('?')[0] === WEB_PAGE)
    return () => byAddress.open(url).then(() => {})
  return undefined
}

/** Replies as soon as the preview opens, since the caller would time out before it closes. */
function preview({ urls, current, indicator }: DataRecord): Promise<void> | undefined {
  const pictures = asList(urls).map((url) => asText(url))
  const closed = previewImages({
    urls: pictures,
    current: typeof current === 'number' ? current : asText(current),
    indicator: indicator === 'none' ? 'none' : 'number',
  })
  // Undefined answers at once. Without pictures the promise itself is returned, so that a
  // rejection is handed on as the reason.
  return pictures.length ? undefined : closed
}

/** In the community's format: `safeArea` holds coordinates, `safeAreaInsets` distances from the edges. */
function readSystemInfo(): DataRecord {
  const { safeArea: insets, ...info } = systemInfo()
  // On a screen of 400 × 800 with insets of 40 at the top and 20 at the bottom, `right` is 400,
  // `bottom` 780 and the size 400 × 740. `left` and `top` need no conversion, as they are measured
  // from the origin.
  const right = info.screenWidth - insets.right
  const bottom = info.screenHeight - insets.bottom
  const size = { width: right - insets.left, height: bottom - insets.top }
  return { ...info, safeArea: { ...insets, right, bottom, ...size }, safeAreaInsets: insets }
}

async function shareCard({ scene, href, title, summary }: DataRecord): Promise<void> {
  // Any other scene is dropped without a word.
  if (scene !== 'WXSceneSession' && scene !== 'WXSceneTimeline') return
  const link = asText(href)
  try {
    await share.web({
      scene: scene === 'WXSceneSession' ? 'session' : 'timeline',
      href: link,
      title: asText(title) || asText(summary) || link,
      summary: asText(summary) || link,
      picture: LOGO,
    })
  } catch (reason) {
    // A share has no id to answer, so its failure ends in the log.
    console.info('share', failureText(reason))
  }
}

async function copy(text: string): Promise<void> {
  try {
    await copyText(text)
    toast({ text: t('app.copy_success'), icon: 'success' })
  } catch {
    toast({ text: t('app.copy_error'), icon: 'fail' })
  }
}
