import { bus } from '@/kit/bus'
import { quickTap } from '@/kit/state'
import { getUserCardInfo, getUserInfo, updateUserFollow } from '@/community/api/members'
import { recount } from '@/community/core/format'
import { type RowSource, useRowChanges } from '@/community/core/pagedList'
import { siteWord } from '@/community/core/siteWords'

const FOLLOWED = '关注成功'
const UNFOLLOWED = '已取消关注'

/** Follows a member or stops, which shows at once wherever the member does. Resolves with the text to show, if any. */
export const toggleFollow = (uid: string, isFollowed: boolean): Promise<string | undefined> =>
  quickTap({
    key: `follow:${uid}`,
    isOn: isFollowed,
    show: (isOn) => bus.emit('followChanged', uid, isOn),
    send: (isOn) => updateUserFollow(uid, isOn),
    // Makes the viewer the member's newest visitor, so it is only for what the answer doesn't tell.
    read: async () => {
      // Without a valid session the card would be that for guests, who follow nobody.
      const [{ is_follow }] = await Promise.all([getUserCardInfo({ uid }), getUserInfo()])
      return is_follow
    },
    fits: (info, isOn) => info === siteWord(isOn ? FOLLOWED : UNFOLLOWED),
  })

interface Followed {
  uid: string
  is_follow?: boolean
  fans?: number
}

/** Keeps members in step with the follows on all pages. */
export function useFollowChanges(members: () => Followed[] | undefined, list: RowSource = {}): void {
  const change = useRowChanges(() => list.status)
  bus.on('followChanged', (uid, isOn) =>
    change(() => {
      for (const member of members() ?? []) {
        if (member.uid !== uid) continue
        if (member.fans !== undefined) member.fans = recount(member.fans, Boolean(member.is_follow), isOn)
        member.is_follow = isOn
      }
    }),
  )
}
