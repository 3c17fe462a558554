/*
 * Holds the state of the page on which a blessing card is written. Loading the occasion fills the
 * form with the card sent before and, while writing is open, brings in the unsent draft. `suggest`
 * and `choosePhoto` change that same form; `send` submits it, drops the draft and closes the page
 * after a short delay. A suggestion can still be under way when the rider types or sends, so
 * `suggest` looks at the text and at the state of `send` before it writes.
 */
import { reactive, ref, toRefs } from 'vue'
import { toast } from '@/kit/feedback'
import { record, text } from '@/kit/fields'
import { showFailure, useAction, useLatest, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import {
  type BlessRelation,
  getBlessCollect,
  getBlessCollectInfo,
  getBlessInfo,
  getBlessWordRand,
} from '@/community/api/blessings'
import { needsLogin, Refused } from '@/community/core/http'
import { returnToOpener } from '@/community/core/navigation/back'
import { publicAddress } from '@/community/core/publicAddress'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'
import { spinUntil } from '@/community/ui/page/spinner'
import { uploadPicture } from '@/community/ui/pictures/uploadPicture'
import { usePageShare } from '@/community/ui/share/pageShare'
import { isWritingOpen } from './model'

const CLOSE_DELAY_MS = 800
const readCard = record({ content: text, cover: text })

export function useCardWriter(logId: string) {
  const delay = useDelay()
  const form = reactive(readCard({}))
  // These refs stay tied to `form`, so whatever is typed, suggested or uploaded reaches the object
  // that the draft is kept from.
  const { content, cover } = toRefs(form)
  const unsent = useUnsentForm(`blessing:${logId}`, form, readCard)
  const relation = ref<BlessRelation>()
  const latestWords = useLatest()
  const isSent = ref(false)

  const occasion = useRecord(async () => {
    const [info, card] = await Promise.all([
      getBlessInfo({ logId }),
      getBlessCollectInfo({ logId }).catch((reason) => {
        // While the stored card is unknown, the form would be empty, and what is sent from it would replace that card.
        if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
      }),
    ])
    const isOpen = isWritingOpen(info.day, Date.now())
    if (info.day && !isOpen) toast(t('bless.tooLate'))
    // The stored card goes in before the draft starts, or it would overwrite the draft. After a
    // refusal `card` is undefined, and assigning that changes nothing.
    Object.assign(form, card)
    // Once writing is closed, the page shows the card as it was sent.
    if (isOpen) unsent.start()
    // True if a card with text was sent before; `send` then reports "Saved" instead of "Sent".
    return { info, isOpen, isAgain: Boolean(card?.content) }
  })

  // If the upload yields no picture, the present cover stays.
  const choosePhoto = useAction(async () => (cover.value = (await uploadPicture()) ?? cover.value))

  async function suggest(to: BlessRelation): Promise<void> {
    relation.value = to
    // A new tap outdates the ones before it. Of two quick taps only the second may fill in words,
    // and the first may not even report its failure.
    const isLatest = latestWords.start()
    const before = content.value
    try {
      const words = await spinUntil(getBlessWordRand({ blessId: occasion.data?.info.bless_id ?? '', to }))
      if (!isLatest()) return
      if (!words) return toast(t('bless.noWords'))
      // What has been written or sent since the tap stays as it is.
      if (content.value === before && !send.isBusy && !isSent.value) content.value = words
    } catch (reason) {
      if (isLatest()) showFailure(reason)
    }
  }

  const send = useAction(async () => {
    // Spaces alone count as nothing written, but the text itself is sent untrimmed.
    if (!content.value.trim()) return toast(t('bless.needsText'))
    await getBlessCollect({ logId, cover: cover.value, content: content.value })
    // Set once the back-end has accepted the card, so that a suggestion arriving during the
    // closing delay can't change what the page shows as sent.
    isSent.value = true
    // A failed request throws before this point, so the draft survives for another try.
    unsent.clear()
    toast({ text: t(occasion.data?.isAgain ? 'bless.saved' : 'bless.submitted'), duration: 2000 })
    delay(CLOSE_DELAY_MS, leave)
  })

  /** Browsers only close a window that holds nothing but this page. */
  async function leave(): Promise<void> {
    window.close()
    await returnToOpener()
  }

  onMemberLoad(occasion.reload)
  usePageShare(
    () => {
      const share = occasion.data?.info.pushInfo
      return share && { title: share.title, desc: share.summary, link: publicAddress(), imgUrl: '' }
    },
    { withSiteName: false },
  )

  return { occasion, content, cover, relation, isSent, choosePhoto, suggest, send }
}
