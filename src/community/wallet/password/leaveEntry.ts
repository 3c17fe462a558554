import { back, getCurrentPages } from '@/kit/pages'
import { relaunch } from '@/community/core/routes'

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageB/wallet/enter_code': { sends: { saved: [] } }
  }
}

/** Leaves the first entry (1) or the second (2) once the password is set, for the page that `delta` counts back to. */
export function leaveEntry(entry: 1 | 2, delta: string): Promise<unknown> {
  const count = Math.max(2, Number.parseInt(delta) || 0) - 2 + entry
  return getCurrentPages().length > count ? back(count) : relaunch('/packageB/wallet/wallet')
}
