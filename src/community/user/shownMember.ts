import { onLoad, usePage } from '@/kit/pages'
import { onLaunched } from '@/community/core/launched'
import { markMemberPage } from '@/community/core/login'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { viewerId } from '@/community/ui/viewer'

/** The member whom a page is about: the one in its query, or else the viewer. */
export function useShownMember() {
  const { id, isSelfUcard } = usePage().query

  /** Runs after the launch. A guest who asks for their own page is sent to the login instead. */
  function onKnown(run: () => unknown): void {
    if (!id) markMemberPage()
    onLoad(async () => {
      await onLaunched
      if (id || judgeLoginRedirect()) await run()
    })
  }

  return {
    uid: (): string => id || viewerId(),
    hasId: Boolean(id),
    /** Opened from the card of another member. */
    isOther: Boolean(id) && isSelfUcard === 'false',
    onKnown,
  }
}
