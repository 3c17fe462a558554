import { computed, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { usePage, usePageTimer } from '@/kit/pages'
import { type LoadedRecord, type LoadOptions, useRecord } from '@/kit/state'
import { getImageColor } from '@/community/api/publishing'
import type { ForumRecord } from '@/community/api/records/forum'
import { recount } from '@/community/core/format'
import { needsLogin, Refused } from '@/community/core/http'
import { historyBack } from '@/community/core/navigation/back'
import { statusOf, useRowChanges } from '@/community/core/pagedList'
import { useDelay } from '@/community/ui/page/delay'
import { shareLink } from '@/community/ui/share/defaultShare'
import { usePageShare } from '@/community/ui/share/pageShare'

const REASON_DELAY_MS = 500
const LEAVE_DELAY_MS = 1500
/** The page shows without what takes longer than this after the board itself. */
const REST_LIMIT_MS = 1000
const GREY = 'rgba(128, 128, 128, 1)'
const DARKER_BY = 20

const washes = new Map<string, string>()

/** The cover's own colour, a little darker. Grey if it can't be had. */
async function washOf(cover: string): Promise<string> {
  try {
    if (!washes.has(cover)) {
      const { r, g, b } = await getImageColor(cover)
      if (r === undefined || g === undefined || b === undefined) return GREY
      washes.set(cover, `rgba(${[r, g, b].map((part) => Math.max(part - DARKER_BY, 0)).join(', ')}, 1)`)
    }
    return washes.get(cover) ?? GREY
  } catch {
    return GREY
  }
}

/** What `ForumMainTop` shows. */
export interface BoardHead {
  forum: ForumRecord
  cover: string
  mainBackground: string
  /** It was opened from a shared link and stands alone, without the rest of the community. */
  isIndependent: boolean
}

/** The query of another page of the same board. */
export const queryOf = ({ forum, isIndependent }: BoardHead) => ({
  fid: forum.id,
  ...(isIndependent && { list: 0 }),
})

const hasAnswered = ({ data, failure }: LoadedRecord<unknown>) => data !== undefined || failure !== undefined

/**
 * The board of either board page. If the back-end refuses it, the page says why and closes. `rest` is what else belongs
 * on the first screen, which would jump if it came later; `isReady` tells when to show that.
 */
export function useBoard<Detail extends { forum: ForumRecord }>(
  coverField: 'background' | 'background_pc_1184_300',
  load: (options: LoadOptions) => Promise<Detail>,
  rest: LoadedRecord<unknown>[],
) {
  const { query } = usePage()
  const { after } = usePageTimer()
  const delay = useDelay()
  const isColoured = ref(false)
  const isOverdue = ref(false)

  const board = useRecord(async (options): Promise<Detail & BoardHead> => {
    const detail = await load(options).catch((reason: unknown) => {
      if (reason instanceof Refused && !needsLogin(reason)) leave(reason.message)
      throw reason
    })
    const { background, logo_src } = detail.forum
    const cover = (background && detail.forum[coverField]) || logo_src
    const isIndependent = query.list === '0' && detail.forum.independent_forum
    return { ...detail, cover, isIndependent, mainBackground: washes.get(cover) ?? GREY }
  })
  const change = useRowChanges(() => statusOf(board))

  function leave(message: string): void {
    after(REASON_DELAY_MS, () => toast(message))
    delay(LEAVE_DELAY_MS, historyBack)
  }

  const isReady = computed(() => isOverdue.value || (isColoured.value && rest.every(hasAnswered)))

  watch(
    () => board.data,
    async (data, before) => {
      if (!data) return
      if (!before) after(REST_LIMIT_MS, () => (isOverdue.value = true))
      data.mainBackground = await washOf(data.cover)
      isColoured.value = true
    },
  )
  bus.on('membershipChanged', (fid, isMember) =>
    change(() => {
      const forum = board.data?.forum
      if (forum?.id !== fid) return
      forum.follow_count = recount(forum.follow_count, forum.is_member, isMember)
      forum.is_member = isMember
    }),
  )

  usePageShare(() => {
    if (!board.data) return undefined
    const { name, summary, logo_src } = board.data.forum
    return {
      title: name,
      desc: summary,
      link: shareLink() + (query.list === '0' ? '' : '&list=0'),
      imgUrl: logo_src,
    }
  })

  return { board, isReady }
}
