import { watch } from 'vue'
import { networkAtRest } from '@/kit/network'
import { getCurrentPages, onEveryPage } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { webAddress } from '@/kit/webAddress'
import { host } from '@/kit/webview'
import { postFirstUser, postViewCount, visitViewCount } from '@/community/api/site'
import { registerPlatform } from '@/community/core/appConfig'
import { dateFormat } from '@/community/core/format'
import { onLaunched } from '@/community/core/launched'
import { publicAddress } from '@/community/core/publicAddress'
import { useAccount, useInit } from '@/community/store'
import { defaultDdShare } from '@/community/ui/browsers/dingTalk'
import { defaultWeixinShare } from '@/community/ui/browsers/weixin'
import { useShell } from './store'

const VIEW_REPORT_INTERVAL_MS = 30_000

const platform = registerPlatform()
/** Visits are reported once the page has what it shows. Failures are ignored. */
const report = (send: () => Promise<unknown>) =>
  void networkAtRest()
    .then(send)
    .catch(() => {})

/** Not counted or reported: their URLs can contain what a member has typed. */
const privatePages = /^(user\/login-reg|packageA\/adminsafe)\//

/** Counts the view and sets the default share content whenever any page shows. */
export function followPages(): void {
  const shell = useShell()
  const account = useAccount()
  let isPrivate = false
  onEveryPage({
    show({ route }) {
      isPrivate = privatePages.test(route)
      if (isPrivate) return
      shell.setViewNum(shell.viewNum + 1)
      void onLaunched.then(postUrlToFrame)
      void onLaunched.then(defaultWeixinShare)
    },
  })
  // After a login the page shows before the member's code has loaded, and would invite for nobody or for somebody else.
  // "sync", since pages that set their own content do so again after this.
  watch(
    () => account.shareCode,
    () => isPrivate || void defaultWeixinShare(),
    { flush: 'sync' },
  )
}

/** Sends the current URL to the desktop site, which shows the community in a frame. */
function postUrlToFrame(): void {
  const { frame_url } = useInit().config.pc_set
  const site = frame_url && webAddress(frame_url)
  if (!site || window.parent === window || host.isPhone()) return
  window.parent.postMessage({ data: publicAddress() }, new URL(site).origin)
}

/** Reports each page change as a visit. Returning from another app doesn't count. */
export function watchRouter(): void {
  let shown = getCurrentPages().at(-1)
  const count = () => report(() => visitViewCount({ type: platform }))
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
  const today = dateFormat(Date.now()).slice(0, 10)
  const isNew = !webStorage.get('is_new_user')
  if (!isNew && webStorage.get('active_user_time') === today) return
  report(() => {
    // Stored only now: whoever leaves before the report is counted at the next visit.
    if (isNew) webStorage.set('is_new_user', '1')
    else webStorage.set('active_user_time', today)
    return postFirstUser({ platform, user_type: isNew ? 'new' : 'active' })
  })
}

export function startViewTimer(): void {
  const shell = useShell()
  setInterval(() => {
    if (shell.viewNum <= 0) return
    postViewCount({ platform, num: shell.viewNum }).catch(() => {})
    shell.setViewNum(0)
  }, VIEW_REPORT_INTERVAL_MS)
}
