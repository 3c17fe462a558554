import { onNetworkChange } from '@/kit/network/status'

/** A browser never retries a picture that failed to load. This does, each time the network returns. */
export function retryPicturesOnReconnect(): void {
  onNetworkChange(({ isConnected }) => {
    if (!isConnected) return
    for (const picture of document.images) {
      const { src, complete, naturalWidth } = picture
      if (src && complete && !naturalWidth) picture.src = src
    }
  })
}
