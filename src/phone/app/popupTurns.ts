import type { Channel } from '@/kit/pages'

let last: Promise<unknown> = Promise.resolve()

/** Popups that nobody asked for come one at a time. Settles when this one is closed, or needn't be shown any more. */
export function takeTurn(show: () => Promise<Channel> | undefined): Promise<void> {
  const turn = last.then(async () => {
    const popup = await show()
    if (popup) await new Promise<void>((resolve) => popup.once('closed', () => resolve()))
  })
  last = turn.catch(() => {})
  return turn
}
