import { getUserInfo } from '@/community/api/members'
import { requestCache, sessionId } from '@/community/core/http'
import { preloadHome } from '@/community/home'
import { useSession } from '@/community/store'

/** The session of the last visit once it has answered, and whose it is. */
let answered: { session: string; uid: string } | undefined

/**
 * Asks for the home page while the phone is still logging its rider in. Nothing of the answers shows before that login, and
 * nothing at all if another member comes.
 */
export async function askWithLastSession(): Promise<void> {
  const session = sessionId()
  if (!session) return
  // What is left of the last visit is old.
  requestCache.clear()
  // An ended session gets the posts as a guest would. This request is the one that tells.
  const member = getUserInfo().catch(() => undefined)
  await preloadHome()
  const uid = (await member)?.uid
  if (uid) answered = { session, uid }
}

/** Whether the new session may use these answers; if not, they are dropped. Call it after the login. */
export function takeAnswers(): boolean {
  const { session = '', uid } = answered ?? {}
  answered = undefined
  const isKept = uid === useSession().userInfo.uid && requestCache.handOver(session)
  // The cache can't tell a member's sessions apart if they have no expiry time.
  if (!isKept) requestCache.clear()
  return isKept
}
