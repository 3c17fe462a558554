/*
 * Loads an occasion and the cards received for it, ten at a time. The loads form a chain: the info
 * first settles whether this visitor may see the cards, and the watcher on it then loads the list,
 * which also supplies the total and starts the timer for the calmer pace. Anyone else who opens a
 * personal occasion gets no info and is taken to the home page after a short delay.
 */
import { ref, watch } from 'vue'
import { usePagedList } from '@/kit/lists'
import { onLoad, usePageTimer } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { useRecord } from '@/kit/state'
import { getBlessCollectLog, getBlessInfo } from '@/community/api/blessings'
import { onLaunched } from '@/community/core/launched'
import { HOME } from '@/community/core/navigation'
import { publicAddress } from '@/community/core/publicAddress'
import { relaunch } from '@/community/core/routes'
import { useAccount, useInit } from '@/community/store'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'
import { usePageShare } from '@/community/ui/share/pageShare'
import { isViewer } from '@/community/ui/viewer'

const LEAVE_DELAY_MS = 800
/** The two rows rush in, then slow down to be read. */
const RUSH_MS = 2000
const RUSHING_INTERVALS_MS = [800, 1000]
const CALM_INTERVALS_MS = [2000, 2500]

/** A festival's cards are for everybody, guests too; the others only for the person celebrated. */
export function useReceivedCards(logId: string, isFestival: boolean) {
  const delay = useDelay()
  const { after } = usePageTimer()
  const total = ref<number>()
  const intervalsMs = ref(RUSHING_INTERVALS_MS)

  const info = useRecord(async () => {
    const loaded = await getBlessInfo({ logId })
    if (isFestival || isViewer(loaded.uid)) return loaded
    delay(LEAVE_DELAY_MS, () => relaunch(HOME))
    return undefined
  })

  const cards = usePagedList(
    async (page, row) => {
      const loaded = await getBlessCollectLog({ logId, page, row })
      total.value = loaded.total
      // Only the first page starts this timer; later pages leave the pace alone. Two seconds after
      // it arrives, the intervals go from 800 and 1000 ms to 2000 and 2500 ms.
      if (page === 1) after(RUSH_MS, () => (intervalsMs.value = CALM_INTERVALS_MS))
      return loaded
    },
    { size: 10 },
  )

  function shareContent() {
    if (isFestival)
      return (
        info.data && { title: info.data.title, desc: info.data.summary, link: publicAddress(), imgUrl: '' }
      )
    const { share_title, website_name } = useInit().config
    // Keeps the address up to its '#' and puts the home route with the member's share code behind
    // it, so a personal occasion is shared as an invitation to the home page and not as a link to
    // the cards.
    const link = `${publicAddress().split('#')[0]}#${pageUrl(HOME, { code: useAccount().shareCode })}`
    return { title: `${share_title} | ${website_name}`, link, imgUrl: '' }
  }

  // For a visitor who is turned away on loading, the data stays undefined, so this doesn't fire
  // and no cards are requested.
  watch(
    () => info.data,
    () => cards.reload(),
  )
  if (isFestival) onLoad(() => onLaunched.then(info.reload))
  else onMemberLoad(info.reload)
  usePageShare(shareContent, { withSiteName: false })

  return { info, cards, total, intervalsMs }
}
