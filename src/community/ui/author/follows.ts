import { bus } from '@/kit/bus'

declare module '@/kit/bus' {
  interface BusEvents {
    followChanged: [uid: string, isFollowed: boolean]
  }
}

/** Tells every open list of posts that the viewer follows a member, or no longer does. */
export function announceFollow(uid: string, isFollowed: boolean): void {
  bus.emit('followChanged', uid, isFollowed)
}
