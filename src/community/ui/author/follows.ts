import { bus } from '@/kit/bus'
import { getUserCardInfo } from '@/community/api/members'

declare module '@/kit/bus' {
  interface BusEvents {
    followChanged: [uid: string, isFollowed: boolean]
  }
}

/** Tells every open list of posts that the viewer follows a member, or no longer does. */
export function announceFollow(uid: string, isFollowed: boolean): void {
  bus.emit('followChanged', uid, isFollowed)
}

/** Whether the viewer follows the member now. */
export const readFollow = async (uid: number | string): Promise<boolean> =>
  (await getUserCardInfo({ uid })).is_follow
