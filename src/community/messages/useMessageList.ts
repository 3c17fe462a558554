import { onPullDownRefresh } from '@/kit/pages'
import { type PageQuery, useRows } from '@/community/core/pagedList'
import { useLoginOnLapse } from '@/community/ui/login/lapse'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { reloadAfter } from '@/community/ui/page/reloadAfter'

/** The one list of a page: it loads with the page, and again at a pull-down. */
export function useMessageList<Entry extends { id: string }>(
  load: (query: PageQuery) => Promise<Entry[]>,
  filter?: (row: Entry) => boolean,
) {
  const onLapse = useLoginOnLapse()
  const list = useRows((query) => load(query).catch(onLapse), { filter })

  reloadAfter(['blockChanged'], list.update)
  onMemberLoad(() => list.reload())
  onPullDownRefresh(() => list.refresh())

  return list
}
