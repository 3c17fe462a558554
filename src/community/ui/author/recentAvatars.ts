import { loadableAddress } from '@/kit/files'

const MAX_AVATARS = 100

/** The most recently shown one is last. */
const avatars = new Map<string, HTMLImageElement>()

/**
 * Loads an avatar and keeps it in memory. The browser drops a picture that no element shows, and a long list would
 * have it read and decode the same few faces again and again while it scrolls.
 */
export function keepAvatar(path?: string): void {
  const src = path && loadableAddress(path)
  if (!src) return
  const image = avatars.get(src) ?? Object.assign(new Image(), { src })
  avatars.delete(src)
  avatars.set(src, image)
  const [oldest] = avatars.keys()
  if (oldest && avatars.size > MAX_AVATARS) avatars.delete(oldest)
}
