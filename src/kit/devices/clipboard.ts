import { t } from '@/kit/text'
import { callDevice, failure } from './callDevice'

/** Shows no toast: the caller says what was copied. */
export function copyText(text: string): Promise<void> {
  return callDevice('clipboard', async () => {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      // The clipboard API is missing over plain http and refused in frames.
      if (!copyBySelection(text)) throw failure(1, t('device.noClipboard'))
    }
  })
}

function copyBySelection(text: string): boolean {
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position:fixed;opacity:0'
  const before = document.activeElement
  document.body.append(area)
  area.select()
  const isCopied = document.execCommand('copy')
  area.remove()
  if (before instanceof HTMLElement) before.focus({ preventScroll: true })
  return isCopied
}
