import { asText } from '@/kit/data'
import { part, type World } from '../world'

/** The back office's statistics: how often each advert, grid entry and share button was tapped, by "kind id". */
const clicks = part(() => new Map<string, number>())

export function countClick(
  world: World,
  kind: 'banner' | 'opening advert' | 'grid entry' | 'post share',
  id: unknown,
): void {
  const key = `${kind} ${asText(id)}`
  clicks(world).set(key, (clicks(world).get(key) ?? 0) + 1)
}
