import { computed, reactive, type Ref, ref, watch } from 'vue'
import { asRecord, parseJson } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { records, text } from '@/kit/fields'
import { lastTap } from '@/kit/state'
import { readPhoneText } from '@/kit/storage'
import { t } from '@/kit/text'
import { open } from '@/community/core/routes'
import { type SelectedForum, useAccount, useInit, usePickedBoard, useSession } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { withSpinner } from '@/community/ui/page/spinner'
import { dropPicks, handOverTopic } from '../handOver'
import { type Kind, labelFor } from '../kinds'
import { hasClasses } from '../pickers/model'
import { issueOrder, maySend, type Offer } from './model'
import { pickVideo } from './pickVideo'

/** Where the menu is opened. */
export interface Opener extends Offer {
  /** A board's page: what is written goes to that board. */
  board?: { id: string; name: string; is_anonymous: boolean }
  /** A topic's page: what is written is filed under that topic. */
  topic?: { id: string; title: string }
  /** The home page's channel, for which the phone app may name a board. */
  channelId?: string | number
}

const readDefaults = records({ channel_id: text, fid: text, fname: text })

function channelBoard({ name }: Kind, channelId: Opener['channelId']): SelectedForum | undefined {
  if (name === 'video') return undefined
  const options = asRecord(asRecord(parseJson(readPhoneText('CommunityOptions') ?? '')).data)
  const found = readDefaults(options.puslishFidConfig).find(
    ({ channel_id }) => channel_id === String(channelId),
  )
  if (!found) return undefined
  const { fid, fname } = found
  // A short post always names its class there; 0 is the general one.
  return name === 'weibo' ? { fid, fname, tid: '0', tname: '' } : { fid, fname }
}

/** Questionnaires and questions bear the label of their own entry. */
const labelOf = (kind: Kind, entryName: string): string =>
  (['question', 'answer'].includes(kind.name) && entryName) || labelFor(kind)

/** Opens the editor, or before it the choice of a class where the board has some. */
function openNext(
  kind: Kind,
  { fid, fname }: SelectedForum,
  { needsClass, isAnonymous }: { needsClass: boolean; isAnonymous: number },
): Promise<unknown> {
  if (!needsClass) {
    return open(kind.route, { query: { isTrue: 1, ...(fid && { fid, isAnonymousClassify: isAnonymous }) } })
  }
  const isVideo = kind.name === 'video' ? 'true' : undefined
  return open('/user/publish/classify', {
    query: { fid, fname, type: kind.type, isClassSwitch: 'true', isAnonymous, isVideo },
  })
}

/** `isShown` is that of the menu's sheet. Closing it takes the choice back. */
export function usePublishMenu(opener: Opener, isShown: Ref<boolean> = ref(true)) {
  const session = useSession()
  const account = useAccount()
  const init = useInit()

  const entries = computed(() =>
    issueOrder(init.config, account.userPower, opener).map(({ kind, name }) => ({
      kind,
      label: labelOf(kind, name),
    })),
  )
  const hasRights = computed(() => {
    const { send_thread, send_weibo, send_video } = account.userPower
    return send_thread || send_weibo || send_video
  })

  const closing = () =>
    new Promise<never>((_, reject) => watch(isShown, () => reject(new Cancelled()), { once: true }))

  /** `pick` asks for files first, since browsers allow that only right after a tap. It returns what hands them over. */
  const selectPublish = lastTap(async (kind: Kind, pick?: () => Promise<() => void>) => {
    if (!judgeLoginRedirect()) return () => {}
    const isVideo = kind.name === 'video'
    // The rights may still be on their way.
    const isRefused = account.isPowerKnown && !maySend(kind, account.userPower)
    if (!isVideo && kind.name !== 'question' && isRefused) {
      return () => toast(t(`editor.menu.noRight.${kind.name}`))
    }
    const { board, topic, channelId } = opener
    const target = channelBoard(kind, channelId) ?? { fid: board?.id ?? '', fname: board?.name ?? '' }
    const isAnonymous = Number(board?.is_anonymous ?? false)
    const handOver = await pick?.()
    if (handOver && !isShown.value) throw new Cancelled()
    const closed = closing()
    const needsClass = await withSpinner(Promise.race([hasClasses(target.fid), closed]))

    return async () => {
      try {
        // The choice of a class drops them when it is left, but only once it has loaded.
        dropPicks()
        if (isVideo && !needsClass && !(await pickVideo())) return
        // It may have closed while the video was picked.
        await Promise.race([closed, undefined])

        isShown.value = false
        usePickedBoard().setNextBoard(kind.slot, target)
        if (topic) handOverTopic(topic)
        handOver?.()
        await openNext(kind, target, { needsClass, isAnonymous })
      } catch (reason) {
        dropPicks()
        throw reason
      }
    }
  })

  return reactive({
    member: computed(() => (session.hasLogin ? session.userInfo : undefined)),
    entries,
    hasRights,
    /** Whether the member may publish is still unknown. */
    isWaiting: computed(() => session.hasLogin && !(account.isPowerKnown && init.isLoaded)),
    selectPublish,
    /** For a fresh count of drafts. */
    refresh: () => void session.updateUserInfo().catch(() => {}),
  })
}
