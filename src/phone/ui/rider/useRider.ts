import { reactive } from 'vue'
import { UserUtil } from '@/phone/core/http'
import { DEFAULT_AVATAR } from './defaultAvatar'

/** The rider's name and avatar for a picture to share. The avatar is a local file, which a canvas may draw. */
export function useRider() {
  const user = UserUtil.get()
  const rider = reactive({ nickName: user?.nickName ?? '', avatar: user?.userImgLocal || DEFAULT_AVATAR })
  if (user) void UserUtil.ensureAvatarPath(user.userId).then((path) => (rider.avatar = path ?? rider.avatar))
  return rider
}

export type Rider = ReturnType<typeof useRider>
