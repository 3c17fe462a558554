/*
 * Turns an invite code into a circle and lets the viewer join it. The record keeps the circle
 * together with the `fid` and `audit` that joining sends back, so `joinCircle` does nothing until
 * it has loaded. Both a join and a change reported over the bus write to `is_member` of that one
 * circle, which keeps the page in step with the board opened above it.
 */
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { checkInviteUrl, getCircleDetail, getInviteCodeInfo } from '@/community/api/circles'
import { needsLogin, Refused } from '@/community/core/http'
import { HOME } from '@/community/core/navigation'
import { open, switchTab } from '@/community/core/routes'
import { siteWord } from '@/community/core/siteWords'
import { useDelay } from '@/community/ui/page/delay'

/** A circle's `is_member`. */
export const Membership = { none: 0, member: 1, applied: 2 }

const ENTER_DELAY_MS = 1000
/** The back-end says so in no other way, and may say it in a refusal. */
const ALREADY_MEMBER = '您已经是圈子成员'

/**
 * A refusal that calls for a login is excluded: taken for a plain one, it would show a valid link
 * as expired.
 */
const isRefusal = (reason: unknown): reason is Refused =>
  reason instanceof Refused && reason.code === 400 && !needsLogin(reason)

export function useInvitation(code: string) {
  const delay = useDelay()

  /** Null when the link has expired. */
  const invitation = useRecord(async () => {
    try {
      const { fid, audit } = await checkInviteUrl({ code })
      return { fid, audit, circle: await getCircleDetail({ id: fid }) }
    } catch (reason) {
      if (isRefusal(reason)) return null
      throw reason
    }
  })

  const joinCircle = useAction(async () => {
    if (!invitation.data) return
    const { circle, audit, fid } = invitation.data

    function enter(id: string): void {
      // Set at once, while the board opens only after the pause that leaves the toast readable.
      circle.is_member = Membership.member
      delay(ENTER_DELAY_MS, () => open('/packageA/forum-detail/normal', { query: { fid: id } }))
    }

    try {
      const result = await getInviteCodeInfo({ code, fid, audit })
      toast(result.info)
      // With `audit`, a success is merely an application, unless the answer says that the viewer
      // already belongs to the circle. Without it, the viewer is in.
      if (audit && result.info !== siteWord(ALREADY_MEMBER)) circle.is_member = Membership.applied
      else enter(result.fid || fid)
    } catch (reason) {
      if (!isRefusal(reason)) throw reason
      toast(reason.message)
      // An existing membership leads to the board even when it arrives as a refusal. There is no
      // `result` then, so the id comes from the invitation.
      if (reason.message === siteWord(ALREADY_MEMBER)) enter(fid)
      else return () => switchTab(HOME)
    }
  })

  // The board opens above this page, and can be left there.
  bus.on('membershipChanged', (fid, isMember) => {
    const { data } = invitation
    if (data?.fid === fid) data.circle.is_member = isMember ? Membership.member : Membership.none
  })

  return { invitation, joinCircle }
}
