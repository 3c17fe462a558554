/*
 * Runs the form in which an asker opens the accepted answer to other readers or closes it, and
 * sets a price in points, in tokens or none. Loading first checks that the thread is a question
 * whose setting may be changed, then fetches what can be charged, fills the form from the post and
 * starts the unsent draft with the same function. Saving sends either an open setting with its fee
 * or a closed one with empty fields, then drops the draft and leaves after a notice.
 */
import { computed, reactive, ref } from 'vue'
import { alert, toast } from '@/kit/feedback'
import { number, record, text } from '@/kit/fields'
import { onBackRequest, onLoad, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getThreadInfo } from '@/community/api/posts'
import { getUserScoreAnswer, setLookPay } from '@/community/api/questions'
import { needsLogin, Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { returnToOpener } from '@/community/core/navigation/back'
import { useInit } from '@/community/store'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { PostType } from '@/community/ui/post/postKinds'
import { tokenName } from '@/community/ui/viewer'
import { cleanAmount, FREE, type PayKind, startingFee, TOKEN } from './model'

/** A question's setting, named as in its record. */
const readSetting = record({ look_score_type: text, look_score: text })

/** Whether others may read the answer that the asker accepted, and what they pay for it. */
export function useLookFee() {
  const { fid: tid = '' } = usePage().query
  const init = useInit()
  const later = useDelay()

  const isCircusee = ref(true)
  const kind = ref<PayKind>('points')
  const typeId = ref('')
  const score = ref('')
  const isSaved = ref(false)

  // Only points have a choice of types. With type '3' chosen this is '3'; after a switch to 'free'
  // it is `FREE`, while `typeId` keeps '3' for the way back.
  const lookScoreType = computed(() => ({ points: typeId.value, token: TOKEN, free: FREE })[kind.value])
  // An empty type stands for a closed answer, and `fill` reads it back as the switch being off.
  const setting = computed(() => ({
    look_score_type: isCircusee.value ? lookScoreType.value : '',
    look_score: score.value,
  }))
  const unsent = useUnsentForm(`lookFee:${tid}`, setting, readSetting)

  const offer = useRecord(async () => {
    await onLaunched
    // A refusal leaves `post` undefined and so goes on into the branch below; other errors end the
    // load here.
    const post = await getThreadInfo(tid).catch((reason) => {
      if (!(reason instanceof Refused)) throw reason
    })
    if (post?.type !== PostType.question || !post.answer.can_set_look) {
      // Everybody may read the post, so only this tells that the asker's session has lapsed.
      await getUserScoreAnswer({ tid }).catch((reason) => {
        if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
      })
      leaveWith('lookFee.notAllowed')
      throw new Error(t('lookFee.notAllowed'))
    }
    const { selfWalletOpen, acceptWalletOpen, scoreType, ...switches } = await getUserScoreAnswer({ tid })
    // Tokens need both flags: one closed wallet is enough to block them.
    const offered = { ...switches, scoreType, areWalletsOpen: selfWalletOpen && acceptWalletOpen }
    // Assigning to the reactive `form` writes through to the refs. An id that isn't in `scoreType`
    // falls back to the first type, so that a later switch to points has one selected.
    const fill = (setting: ReturnType<typeof readSetting>) =>
      Object.assign(form, startingFee(setting, offered), {
        isCircusee: setting.look_score_type !== '',
        typeId: (scoreType.find(({ id }) => id === setting.look_score_type) ?? scoreType[0])?.id ?? '',
      })
    fill(post)
    unsent.start(fill)
    return offered
  })

  const kinds = computed((): PayKind[] =>
    init.config.questionConfig.award_type.open_money ? ['points', 'token', 'free'] : ['points', 'free'],
  )

  const hint = computed(() => {
    // 'free' shares the limits and the text of points.
    const unit = kind.value === 'token' ? 'money' : 'score'
    const limits = init.config.questionConfig
    const range = {
      min: limits[`agapi_question_look_${unit}_min`],
      max: limits[`agapi_question_look_${unit}_max`],
    }
    return t(kind.value === 'token' ? 'lookFee.hint.token' : 'lookFee.hint.points', range)
  })

  function leaveWith(message: string): void {
    toast(t(message))
    later(NOTICE_MS, returnToOpener)
  }

  async function changeChecked(chosen: PayKind): Promise<void> {
    // This also holds while the offer hasn't loaded. `kind` keeps its old value, as it changes
    // only after this return.
    if (chosen === 'token' && !offer.data?.areWalletsOpen) {
      return alert(t('lookFee.walletsClosed', { name: tokenName() }), {
        confirmText: t('lookFee.understood'),
      })
    }
    kind.value = chosen
    if (chosen === 'points') score.value = cleanAmount(score.value, chosen)
  }

  const submit = useAction(async () => {
    // The page stays for `NOTICE_MS` after saving, and another tap in that time would send the
    // setting again.
    if (isSaved.value) return
    // The switch can still be tapped while the answer is under way.
    const isOpen = isCircusee.value
    if (isOpen) {
      const lookScore = number(score.value)
      // A fee of 0 passes only as 'free'.
      if (kind.value !== 'free' && !lookScore) return toast(t('lookFee.noFee'))
      // `TOKEN` and `FREE` go through this check too, so an id below 1 would be turned down for
      // them as well.
      if (number(lookScoreType.value) < 1) return toast(t('lookFee.noType'))
      await setLookPay({ tid, isOpen: 1, lookScore, lookScoreType: lookScoreType.value })
    } else {
      await setLookPay({ tid, isOpen: 0, lookScore: '', lookScoreType: '' })
    }
    isSaved.value = true
    unsent.clear()
    leaveWith(isOpen ? 'lookFee.saved' : 'lookFee.closed')
  })

  const form = reactive({ isCircusee, kinds, kind, typeId, score, hint })
  onLoad(() => offer.reload())
  onBackRequest(unsent.clear)

  return { offer, form, changeChecked, submit }
}
