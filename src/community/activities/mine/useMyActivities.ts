/*
 * Provides the lists of a member's activities, by tab, and the opening of a collected one. What is
 * cached lives in `myActivityCache`, so a later visit can start from it. The tabs load page by
 * page, while the organiser check and the phone number load with the member and decide on the
 * third tab and the text of a refusal.
 */
import { computed } from 'vue'
import { asText } from '@/kit/data'
import { alert } from '@/kit/feedback'
import { lastTap, showFailure, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { checkEvent, isMyCheck, myEvent, type MyEventQuery } from '@/community/api/events'
import { getAppBasicConfig } from '@/community/api/site'
import { needsLogin, Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { useRows } from '@/community/core/pagedList'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { withSpinner } from '@/community/ui/page/spinner'
import { openActivity } from '@/community/ui/post/openPost'
import { myActivityCache } from '../store'

type Kind = MyEventQuery['type']

/** The cache of the member who is asking: a response that outlasts the session is stored where nobody reads it. */
const currentCache = () => onLaunched.then(() => myActivityCache.value)

const useTab = (type: Kind) =>
  useRows(async ({ page, row }) => {
    // Fetched before the request starts: a sign-up meanwhile puts a new record in the store, and
    // the late response ends up in the old one.
    const cache = await currentCache()
    const load = () => myEvent({ page, limit: row, type })
    // Just the first page of sign-ups is cached, and `??=` sends no request if it is there.
    return type === 'enroll' && page === 1 ? (cache.myActivityList ??= await load()) : load()
  })

export function useMyActivities() {
  const lists = { enroll: useTab('enroll'), collect: useTab('collect'), my_event: useTab('my_event') }
  // With `||=`, a true answer is kept, but a false one is asked for again on the next load.
  const organises = useRecord(async () => ((await currentCache()).showMyCheck ||= await isMyCheck()))
  const phone = useRecord(
    async () => ((await currentCache()).myActivityConfig ||= asText((await getAppBasicConfig()).shop_phone)),
  )
  const kinds = computed<Kind[]>(() =>
    organises.data ? ['enroll', 'collect', 'my_event'] : ['enroll', 'collect'],
  )

  function showRefusal(reason: unknown): void {
    if (!(reason instanceof Refused) || needsLogin(reason)) return showFailure(reason)
    void alert(t('activities.cancelReason', { phone: phone.data ?? '' }), {
      title: t('activities.cancelled'),
    })
  }

  const openCollected = lastTap(async (id: string) => {
    await withSpinner(checkEvent(id))
    return () => openActivity(id)
  }, showRefusal)

  // A list whose `page` is still 0 is skipped.
  reloadAfter(['activityChanged', 'activityRefused'], () =>
    Promise.all(Object.values(lists).map((list) => list.page && list.update())),
  )
  onMemberLoad(() => Promise.all([organises.reload(), phone.reload()]))

  return { kinds, lists, openCollected }
}
