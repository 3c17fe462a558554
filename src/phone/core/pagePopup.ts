import type { StyleValue } from 'vue'
import type { OpenerChannel } from '@/kit/pages'
import { t } from '@/kit/text'
import { open } from './routes'

export const PAGE_POPUP = '/pages/popup/pagePopup'

export interface PagePopupButton {
  name: string
  text: string
  /** "text-color2" and "dialog1-btn2" mark the primary button. */
  btnClass?: string
  /** When false, tapping the button leaves the popup open. */
  autoClose?: boolean
}

export interface PagePopupOptions {
  /** With "dialog1" the page below stays visible. */
  type?: '' | 'loading' | 'dialog1'
  /** The popup closes unless this is true. */
  show?: boolean
  mode?: 'center' | 'top' | 'bottom'
  closeOnClickOverlay?: boolean
  closeable?: boolean
  bgColor?: string
  /** From 0 to 1. */
  overlayOpacity?: number
  dialogStyle?: StyleValue
  title?: string
  titleStyle?: StyleValue
  content?: string
  contentStyle?: StyleValue
  contentHtml?: boolean
  btnDirection?: string
  btnList?: PagePopupButton[]
  /** False leaves the cancel button out. */
  showCancel?: boolean
  loadingText?: string
  loadingStyle?: StyleValue
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    [PAGE_POPUP]: { receives: { setData: [PagePopupOptions] }; sends: { onEvent: [PagePopupButton] } }
  }
}

type PagePopup = OpenerChannel<typeof PAGE_POPUP>

/**
 * Opens an app-wide dialog that the back key doesn't close. On the returned channel, `setData` updates its options
 * and `onEvent` reports the tapped button.
 */
export function openPagePopup(options: PagePopupOptions): Promise<PagePopup> {
  return open(PAGE_POPUP, { animation: 'none', messages: { setData: { show: true, ...options } } })
}

let loading: Promise<PagePopup> | undefined

/** Blocks the whole app until `hidePageLoading`; a second call updates the open indicator. */
export function showPageLoading({ loadingText = t('app.loading'), ...options }: PagePopupOptions = {}): void {
  const payload: PagePopupOptions = {
    type: 'loading',
    show: true,
    overlayOpacity: 0,
    loadingText,
    ...options,
  }
  if (loading) return tell(loading, payload)

  const opening = openPagePopup(payload)
  const forget = () => {
    if (loading === opening) loading = undefined
  }
  loading = opening
  opening.then((channel) => channel.once('closed', forget)).catch(forget)
}

/** If the indicator is still opening, it closes as soon as it has opened. */
export function hidePageLoading(): void {
  if (loading) tell(loading, { show: false })
  loading = undefined
}

function tell(popup: Promise<PagePopup>, payload: PagePopupOptions): void {
  popup.then((channel) => channel.emit('setData', payload)).catch(() => {})
}
