import { shallowRef } from 'vue'
import { UserUtil } from '@/phone/core/http'

const PERIOD = 3000

/** Keeps what the screens show up to date, while somebody can see it. */
export function polling(refreshes: (() => unknown)[]) {
  const appShow = shallowRef(!document.hidden)
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Refreshes at once and from then on every three seconds; asked again, it starts the rhythm anew. */
  function loopGetData(): void {
    clearTimeout(timer)
    timer = setTimeout(loopGetData, PERIOD)
    if (!appShow.value || !UserUtil.isLogin()) return
    // The next pass asks again, so a failure is nobody's business.
    for (const refresh of refreshes) Promise.resolve(refresh()).catch(() => {})
  }

  return { appShow, loopGetData }
}
