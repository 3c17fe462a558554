import { useAccount, useInit } from '@/community/store'

export const mayCreateCircle = (): boolean =>
  useInit().config.forum_set.user_can_add_forum && useAccount().userPower.create_circle
