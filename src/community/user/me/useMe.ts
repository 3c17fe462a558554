/*
 * Supplies the member's own tab with its records, its list of tools and the actions behind them.
 * Showing the page waits for the launch, then refreshes the user information and all member
 * records; a change of uid restarts those records. The tools are computed from the site's
 * settings, the certification switch and the forums the member moderates, so they grow as answers
 * come in. Guests get empty records, and the login page for whatever isn't open to them.
 */
import { computed, reactive, ref, watch } from 'vue'
import { chooseImages } from '@/kit/devices'
import { loadingHider, showLoading, toast } from '@/kit/feedback'
import { toDataUrl } from '@/kit/files'
import { onShow } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { isCertificationOpen } from '@/community/api/certification'
import { getMembershipInfo } from '@/community/api/membership'
import { myForumAdminList } from '@/community/api/moderation'
import { uploadUserBackground } from '@/community/api/profile'
import { howToSeller } from '@/community/api/promotion'
import { getebapiNum } from '@/community/api/shop'
import { userGrade } from '@/community/api/signIn'
import { onLaunched } from '@/community/core/launched'
import { navToLoginUrl } from '@/community/core/login'
import { open } from '@/community/core/routes'
import { useInit, useSession } from '@/community/store'
import { withSpinner } from '@/community/ui/page/spinner'
import { loadCard } from '../loadCard'
import { type Entry, PROMOTION, toolEntries } from './entries'

export function useMe() {
  const session = useSession()
  const init = useInit()
  // Turns true once the launch is over and stays so. Until then the watcher on the uid does
  // nothing, as the first showing loads the records itself.
  const isReady = ref(false)
  const sheet = reactive({ ban: false, seller: false })

  /** Quiet, because the tab is useful without any of them; empty for a guest. */
  const ofMember = <Data>(load: () => Promise<Data | undefined>) =>
    useRecord(async () => (session.hasLogin ? load() : undefined), { quiet: true })
  const records = {
    card: ofMember(() => loadCard(session.userInfo.uid)),
    grade: ofMember(userGrade),
    orderCounts: ofMember(getebapiNum),
    moderated: ofMember(myForumAdminList),
    promotionState: ofMember(howToSeller),
    membership: ofMember(async () => (init.config.membership_is_open ? getMembershipInfo() : undefined)),
  }
  // Kept out of records because it doesn't depend on the member: it needs no login, isn't
  // restarted with the uid, and is asked for again only while there is no answer.
  const certification = useRecord(isCertificationOpen, { quiet: true })

  const tools = computed(() =>
    toolEntries(init.config, {
      isCertificationOpen: certification.data,
      isModerator: Boolean(records.moderated.data?.length),
    }),
  )

  const openPromotion = useAction(async () => {
    const { promotionState } = records
    // An application may have been approved since the page was shown.
    if (!promotionState.data?.is_seller) promotionState.data = await withSpinner(howToSeller())
    // The ban is tested first, so a seller who has been disabled sees the ban sheet and not the
    // promotion page.
    const { is_disable, is_seller } = promotionState.data
    if (is_disable) sheet.ban = true
    else if (is_seller) await open(PROMOTION)
    else sheet.seller = true
  })

  const navTo = useAction(async ({ target, query, state, isOpenToGuests }: Omit<Entry, 'name' | 'icon'>) => {
    // The login comes before the promotion check, which therefore runs for members only.
    if (!session.hasLogin && !isOpenToGuests) return navToLoginUrl()
    // Its check doesn't hold up the other entries.
    if (target === PROMOTION) return void openPromotion()
    // Stored before the page opens, so that the page can read it on arrival. The comparison with
    // undefined lets state 0 through.
    if (state !== undefined) webStorage.set('routerParam', { state })
    await open(target, { query })
  })

  const changeBackgroundImg = useAction(async () => {
    if (!session.hasLogin) return navToLoginUrl()
    // Without a chosen picture the first element is undefined, and the action ends before any
    // spinner appears.
    const [picture] = await chooseImages({ count: 1, size: ['compressed'] })
    if (!picture) return
    showLoading(t('me.uploading'))
    // The spinner goes away on failure too, while the toast below is reached only if the upload
    // succeeded.
    await toDataUrl(picture.path).then(uploadUserBackground).finally(loadingHider())
    toast(t('me.uploaded'))
  })

  onShow(async () => {
    // Session and settings are read by the loads below, so none of them starts before the launch
    // has finished.
    await onLaunched
    isReady.value = true
    if (certification.data === undefined) void certification.reload()
    void session.updateUserInfo()
    for (const record of Object.values(records)) void record.reload()
  })
  // Covers a login, a logout and a switch of accounts while the tab exists. After a logout the
  // loads give undefined, which leaves the records empty.
  watch(
    () => session.userInfo.uid,
    () => isReady.value && Object.values(records).forEach((record) => void record.restart()),
  )

  return { ...records, isReady, sheet, tools, navTo, changeBackgroundImg }
}
