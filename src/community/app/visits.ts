import dayjs from 'dayjs'
import { getCurrentPages, onEveryPage } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { ownAddress } from '@/kit/system'
import { webAddress } from '@/kit/webAddress'
import { host } from '@/kit/webview'
import { postFirstUser, postViewCount, visitViewCount } from '@/community/api/site'
import { registerPlatform } from '@/community/core/appConfig'
import { defaultDdShare } from '@/community/ui/browsers/dingTalk'
import { onLaunched } from '@/community/core/globals'
import { defaultWeixinShare } from '@/community/ui/browsers/weixin'
import { useInit } from '@/community/store'
import { useShell } from './store'

const VIEW_REPORT = 30_000

const platform = registerPlatform()
/** Nobody waits for a count, and a lost one is no harm. */
const report = (request: Promise<unknown>) => void request.catch(() => {})

/** Their addresses can hold what a member has typed, and they count as no visit. */
const privatePages = /^(user\/login-reg|packageA\/adminsafe)\//

/** What happens whenever a page shows, whichever it is. */
export function followPages(): void {
  const shell = useShell()
  onEveryPage({
    show({ route }) {
      if (privatePages.test(route)) return
      shell.setViewNum(shell.viewNum + 1)
      void onLaunched.then(tellFrame)
      void onLaunched.then(defaultWeixinShare)
    },
  })
}

/** The desktop site frames the community and follows its address. */
function tellFrame(): void {
  const { frame_url } = useInit().config.pc_set
  const site = frame_url && webAddress(frame_url)
  if (!site || window.parent === window || host.isPhone()) return
  window.parent.postMessage({ data: ownAddress() }, new URL(site).origin)
}

/** Each change of page is a visit; coming back from another app is none. */
export function watchRouter(): void {
  let shown = getCurrentPages().at(-1)
  const count = () => report(visitViewCount({ type: platform }))
  count()
  onEveryPage({
    show(page) {
      if (page === shown) return
      shown = page
      count()
      void defaultDdShare()
    },
  })
}

export function countUser(): void {
  const today = dayjs().format('YYYY-MM-DD')
  if (!webStorage.get('is_new_user')) {
    webStorage.set('is_new_user', '1')
    report(postFirstUser({ platform, user_type: 'new' }))
  } else if (webStorage.get('active_user_time') !== today) {
    webStorage.set('active_user_time', today)
    report(postFirstUser({ platform, user_type: 'active' }))
  }
}

export function startViewTimer(): void {
  const shell = useShell()
  setInterval(() => {
    if (shell.viewNum <= 0) return
    report(postViewCount({ platform, num: shell.viewNum }))
    shell.setViewNum(0)
  }, VIEW_REPORT)
}
