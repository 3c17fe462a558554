import { getStaticFilePath } from '@/community/core/appConfig'
import { useInit } from '@/community/store'

/** A member's own background picture, or else the site's. */
export function backgroundOf({ user_background }: { user_background: string }): string {
  return (
    user_background ||
    useInit().config.pc_new_set.pc_new_user_background ||
    getStaticFilePath('user/background.jpg')
  )
}
