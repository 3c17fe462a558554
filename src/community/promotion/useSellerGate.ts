import { toast } from '@/kit/feedback'
import { Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { routerTo } from '@/community/core/navigation'
import { siteWord } from '@/community/core/siteWords'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'

const NOTICE_MS = 2000
const REDIRECT_DELAY_MS = 1000
/** The back-end writes it with and without the exclamation mark. */
const NO_SELLER = ['请先成为分销商', '请先成为分销商！']

/**
 * For a page that only distributors may see: `useRecord(() => asSeller(myIncome))`. A guest goes to the login, and a
 * member whom the request refuses is told why and sent to the me tab.
 */
export function useSellerGate() {
  const delay = useDelay()
  onMemberLoad()

  return async function asSeller<Data>(request: () => Promise<Data>): Promise<Data> {
    await onLaunched
    try {
      return await request()
    } catch (reason) {
      if (reason instanceof Refused && NO_SELLER.some((text) => reason.message === siteWord(text))) {
        toast({ text: reason.message, duration: NOTICE_MS })
        delay(REDIRECT_DELAY_MS, () => routerTo({ url: '/pages/user/index' }))
      }
      throw reason
    }
  }
}
