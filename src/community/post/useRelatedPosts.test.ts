/*
 * Checks that the request for related posts goes out once the feature appears in the
 * configuration, although the post counted as loaded from the start.
 */
import { createPinia, setActivePinia } from 'pinia'
import { nextTick } from 'vue'
import { expect, it, vi } from 'vitest'
import { getThreadRecommend } from '@/community/api/posts'
import { useInit } from '@/community/store'
import { readEntry } from './entry'
import { useRelatedPosts } from './useRelatedPosts'

vi.mock('@/community/api/posts')
vi.mock('@/community/ui/page/reloadAfter')

it('loads the related posts also where the site’s configuration comes after the post', async () => {
  setActivePinia(createPinia())
  vi.mocked(getThreadRecommend).mockResolvedValue([])
  useRelatedPosts(readEntry({ id: '7' }), () => true)
  expect(getThreadRecommend).not.toHaveBeenCalled()
  useInit().setInitConfig({ open_list: ['fulltext_search'] })
  // Vue runs the watcher in its next flush, so the request can be seen only after a tick.
  await nextTick()
  expect(getThreadRecommend).toHaveBeenCalledTimes(1)
})
