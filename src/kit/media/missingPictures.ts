import { bus } from '@/kit/bus'
import { onNetworkChange } from '@/kit/network/status'

/**
 * Leaves the place of a decorative picture empty while it is missing, where browsers would draw a broken one, and
 * loads every missing picture again when the network returns or somebody pulls down, which browsers never do.
 */
export function tendMissingPictures(): void {
  for (const event of ['load', 'error']) {
    const show = ({ target }: Event) => {
      if (!(target instanceof HTMLImageElement) || target.getAttribute('alt') !== '') return
      target.style.visibility = event === 'error' ? 'hidden' : ''
    }
    document.addEventListener(event, show, true)
  }
  onNetworkChange(({ isConnected }) => isConnected && loadMissing())
  bus.on('pulledDown', loadMissing)
}

function loadMissing(): void {
  for (const picture of document.images) {
    const { src, complete, naturalWidth } = picture
    if (src && complete && !naturalWidth) picture.src = src
  }
}
