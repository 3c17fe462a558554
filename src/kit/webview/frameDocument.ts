import { onScopeDispose, type ShallowRef, watch } from 'vue'
import { parseJson } from '@/kit/data'
import { callListener } from '@/kit/emitter'
import { back, usePage } from '@/kit/pages'
import { type HostInfo, systemInfo } from '@/kit/system'
import type { PhoneSide, WebViewHandle } from '.'
import { usePartner } from './partner'

type Run = (...data: unknown[]) => void

/**
 * Calls into the document in a frame and receives its messages. Without a `partnerOrigin` the frame gets no bridge: an
 * outside page may send it on to a document of ours. Of other origins, only that one is reached.
 */
export function useFrameDocument(
  frame: Readonly<ShallowRef<HTMLIFrameElement | null>>,
  partnerOrigin: () => string | undefined,
  listeners: { message: (messages: unknown[]) => void; title: (text: string) => void },
): Pick<WebViewHandle, 'call' | 'define' | 'setTitle'> & { arrive: () => boolean } {
  const page = usePage()
  const functions = new Map<string, Run>()
  let inbox: unknown[] = []
  let stopTitle = () => {}

  const phoneSide: PhoneSide = {
    hasOpened: (address) => frame.value?.src === address,
    info: coveredEdges,
    post(message) {
      if (inbox.push(parseJson(message)) === 1) setTimeout(deliver)
    },
    async goBack() {
      // After a double tap, the page is already closing.
      if (!page.isVisible) return true
      return back().then(
        () => true,
        () => false,
      )
    },
  }

  /** How much of the status bar and the safe-area insets overlaps the frame. */
  function coveredEdges(): HostInfo {
    const { statusBarHeight, safeArea, windowHeight } = systemInfo()
    const { top, bottom } = frame.value?.getBoundingClientRect() ?? { top: 0, bottom: windowHeight }
    const covered = (height: number, distance: number) => Math.max(0, height - distance)
    return {
      statusBarHeight: covered(statusBarHeight, top),
      safeArea: {
        ...safeArea,
        top: covered(safeArea.top, top),
        bottom: covered(safeArea.bottom, windowHeight - bottom),
      },
    }
  }

  function deliver(): void {
    const messages = inbox
    inbox = []
    listeners.message(messages)
  }

  const partner = usePartner(frame, partnerOrigin, phoneSide)
  const ownWindow = () => frame.value?.contentDocument?.defaultView

  watch(
    frame,
    (element) => {
      if (element && partnerOrigin()) element.phoneSide = phoneSide
    },
    { flush: 'sync' },
  )
  onScopeDispose(() => stopTitle())

  return {
    /** Call when a document has loaded. Returns whether it has our origin. */
    arrive() {
      stopTitle()
      const own = ownWindow()
      if (!own) return false
      functions.forEach((run, name) => Reflect.set(own, name, run))
      stopTitle = watchTitle(own.document, listeners.title)
      return true
    },
    call(hook, ...data) {
      if (partner.call(hook, data)) return true
      const own = ownWindow()
      const run: unknown = own && Reflect.get(own, hook)
      if (typeof run !== 'function') {
        own?.dispatchEvent(new Event(hook))
        return false
      }
      callListener(() => run(...data))
      return true
    },
    define(name, run) {
      functions.set(name, run)
      const own = ownWindow()
      if (own) Reflect.set(own, name, run)
    },
    setTitle(text) {
      const own = ownWindow()
      if (own) own.document.title = text
    },
  }
}

/** Reports the title now and whenever it changes. */
function watchTitle(document: Document, onTitle: (title: string) => void): () => void {
  let lastTitle: string | undefined
  const report = () => {
    if (document.title === lastTitle) return
    lastTitle = document.title
    onTitle(lastTitle)
  }
  const changes = new MutationObserver(report)
  changes.observe(document.head, { subtree: true, childList: true, characterData: true })
  report()
  return () => changes.disconnect()
}
