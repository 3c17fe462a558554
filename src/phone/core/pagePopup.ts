import type { StyleValue } from 'vue'
import { type Channel, open } from '@/kit/pages'
import { t } from '@/kit/text'

export const PAGE_POPUP = '/pages/popup/pagePopup'

export interface PagePopupButton {
  name: string
  text: string
  /** "text-color2" and "dialog1-btn2" mark the main step. */
  btnClass?: string
  /** False: the page stays until it is told to go. */
  autoClose?: boolean
}

export interface PagePopupOptions {
  /** "dialog1" lets the page below shine through. */
  type?: '' | 'loading' | 'dialog1'
  /** Without it the page closes. */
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

/**
 * A dialog over the whole app that no back key closes. The channel takes further options under `setData`, and tells
 * under `onEvent` which button was tapped.
 */
export function openPagePopup(options: PagePopupOptions): Promise<Channel> {
  return open(PAGE_POPUP, { animation: 'none', messages: { setData: { show: true, ...options } } })
}

let loading: Promise<Channel> | undefined

/** Blocks the whole app until it is hidden; a second call changes what the first one shows. */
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

/** One that is still on its way closes as soon as it has come. */
export function hidePageLoading(): void {
  if (loading) tell(loading, { show: false })
  loading = undefined
}

function tell(popup: Promise<Channel>, payload: PagePopupOptions): void {
  popup.then((channel) => channel.emit('setData', payload)).catch(() => {})
}
