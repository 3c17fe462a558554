import { t } from '@/kit/text'
import { answer, failure } from './answer'

/** Without a message of its own: the caller says what was copied. */
export function copyText(text: string): Promise<void> {
  return answer('clipboard', async () => {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      // Missing in pages that came over plain http, and refused in frames.
      if (!copyBySelection(text)) throw failure(1, t('device.noClipboard'))
    }
  })
}

export function readClipboard(): Promise<string> {
  return answer('clipboard', async () => {
    try {
      return await navigator.clipboard.readText()
    } catch {
      throw failure(1, t('device.noClipboard'))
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
