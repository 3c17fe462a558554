import { computed, watch } from 'vue'
import type { PagedList } from '@/kit/lists'
import { onLoad, onShare, usePage } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { onLaunched } from '@/community/core/launched'
import { useInit } from '@/community/store'
import { loadRankings } from './lists'

/** `onLoad` for a ranking: it waits for the launch, and loads nothing if the site has switched rankings off. */
export function onRankingLoad(load: () => unknown, shareQuery: Record<string, string> = {}): void {
  const init = useInit()
  const { route } = usePage()

  onLoad(async () => {
    await onLaunched
    if (init.getHaveEmpowerModal('agapi_rank')) await load()
  })
  onShare(() => ({
    title: init.config.share_content,
    path: pageUrl(`/${route}`, shareQuery),
    picture: `${init.config.share_picture}_390x318m1`,
  }))
}

/** For the rankings of one page, which load together: a retry in one tab also loads the others that have failed. */
export function retryTogether(lists: PagedList<unknown>[]): void {
  const failed = () => lists.filter(({ failure }) => failure !== undefined)
  watch(
    () => failed().length,
    (count, before) => {
      if (count < before) failed().forEach((list) => void list.loadMore())
    },
  )
}

/** The title that the site has given a ranking; ours until that is known. */
export function useSiteTitle(id: number, key: string) {
  const rankings = useRecord(loadRankings, { quiet: true })
  const title = computed(() => rankings.data?.find((entry) => entry.id === id)?.title_one || t(key))
  return { title, loadTitle: rankings.reload }
}
