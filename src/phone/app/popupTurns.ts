import type { Channel } from '@/kit/pages'
import { preload, type SubRoute } from '@/phone/core/routes'

/** The opener's end of any popup's channel. */
export type Popup = Pick<Channel<unknown, { closed: [] }>, 'once'>

let lastTurn: Promise<unknown> = Promise.resolve()

/**
 * Loads the code of a popup that the rider didn't ask for. Without it, the popup must not open: the rider couldn't use the
 * app while it loads, and would then see that it has failed.
 */
export const loadPopup = (route: SubRoute): Promise<boolean> => preload(route, { isNext: true })

/**
 * Queues a popup that the rider didn't ask for, so that they appear one at a time.
 * Resolves when it has closed, or when `show` returns nothing because it is no longer needed.
 */
export function takeTurn(show: () => Promise<Popup> | undefined): Promise<void> {
  const turn = lastTurn.then(async () => {
    const popup = await show()
    if (popup) await new Promise<void>((resolve) => popup.once('closed', resolve))
  })
  lastTurn = turn.catch(() => {})
  return turn
}
