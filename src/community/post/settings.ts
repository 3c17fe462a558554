import { host } from '@/kit/webview'
import { type InitConfig, useInit } from '@/community/store'
import type { Entry } from './entry'

/** The site's settings, for the rules of the post page. */
export const basicConfig = (): InitConfig => useInit().config

/** A shared link that was opened in a browser. */
export const offersApp = ({ isShared }: Entry): boolean =>
  isShared && basicConfig().app_set_h5 && !host.isPhone()
