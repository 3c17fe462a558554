import { watch } from 'vue'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { getThreadRecommend } from '@/community/api/posts'
import type { PostListEntry } from '@/community/api/records/post'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { hasFeature } from '@/community/ui/viewer'
import type { Entry } from './entry'

/** They load after the post. If they fail, the page goes on without them. */
export function useRelatedPosts(
  { id, activityId }: Entry,
  isLoaded: () => boolean,
): LoadedRecord<PostListEntry[]> {
  const related = useRecord(
    async (options) =>
      activityId || !hasFeature('fulltext_search') ? [] : getThreadRecommend({ id }, options),
    { quiet: true },
  )
  // The site's configuration may come after the post.
  watch([isLoaded, () => hasFeature('fulltext_search')], ([is]) => is && related.reload(), {
    immediate: true,
  })
  reloadAfter(['refreshlist'], related.refresh)
  return related
}
