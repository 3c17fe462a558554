/*
 * Holds the state of the discover page. The head (slides, races, tags) loads first; the loaded
 * tags yield a selected name, and a change of that name starts the article list.
 */
import { computed, ref, watch } from 'vue'
import { onReconnect } from '@/kit/network'
import { onLoad } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { loadRaceCenterBanner } from '@/phone/race'
import { usePagedList } from '@/phone/ui/lists/pagedList'
import { getArticles, getBannerList, getTagsList } from './api'

export function useDiscover() {
  const slides = useRecord(getBannerList, { quiet: true })
  const races = useRecord(() => loadRaceCenterBanner())
  const tags = useRecord(getTagsList, { quiet: true })
  const tagIndex = ref(0)
  const selectTagName = computed(() => tags.data?.[tagIndex.value])
  const articles = usePagedList((page, size) => getArticles(selectTagName.value ?? '', page, size), {
    size: 10,
  })

  const loadHead = () => Promise.all([slides.reload(), races.reload(), tags.reload()])
  // Articles are refreshed for the tag selected at the start. If the reloaded tags change the
  // name, the watcher restarts the list.
  const refresh = useAction(() => Promise.all([loadHead(), selectTagName.value && articles.refresh()]))

  // With index 3 and only two tags left the name is undefined; index 0 then gives a name again,
  // which runs this watcher once more.
  watch(selectTagName, (name) => {
    if (name === undefined) tagIndex.value = 0
    else void articles.restart()
  })
  onLoad(loadHead)
  // A failed request for the race banner reads as "none".
  onReconnect(() => races.data?.length || races.reload())

  return { slides, races, tags, tagIndex, articles, refresh }
}
