import { watch } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { usePagedList } from '@/kit/lists'
import { t } from '@/kit/text'
import { getMyJoinForum } from '@/community/api/boards'
import { myCircles } from '@/community/api/circles'
import { type CircleRecord, type ForumDirectoryEntry, readForum } from '@/community/api/records/forum'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { CircleStatus, MANAGED_PAGE_SIZE } from './model'

async function openForumDetail(board: ForumDirectoryEntry): Promise<void> {
  const forumData = { data: readForum(board) }
  await open('/packageA/forum-detail/normal', { query: { fid: board.id }, messages: { forumData } })
}

/** The boards that the member has joined and the circles that they manage, each list loaded whole. */
export function useMyCircles() {
  const joined = usePagedList((page) => getMyJoinForum({ page }))
  const managed = usePagedList((page) => myCircles({ page }), { size: MANAGED_PAGE_SIZE })

  async function navToDetail({ id, status }: CircleRecord): Promise<void> {
    if (status === CircleStatus.open) await open('/packageA/forum-detail/normal', { query: { fid: id } })
    else if (status === CircleStatus.inReview) {
      toast(t('circles.stillInReview'))
      // The review may have ended since the page was shown.
      void managed.update()
    } else if (status === CircleStatus.refused)
      await open('/packageA/circle/create-circle', { query: { editId: id, ...wayBack() } })
  }

  const init = () => Promise.all([joined.reload(), managed.reload()])

  // Also goes on after a page that loads only once the network is back.
  for (const list of [joined, managed]) {
    watch(
      () => list.page > 0 && list.status === 'more' && list.failure === undefined,
      (isDue) => isDue && void list.loadMore(),
    )
  }

  // Whoever comes back meanwhile keeps the place in the lists.
  const update = () => Promise.all([joined.update(), managed.update()])
  bus.on('boardChanged', () => void update())
  bus.on('membershipChanged', () => void update())

  return { joined, managed, init, openForumDetail, navToDetail }
}
