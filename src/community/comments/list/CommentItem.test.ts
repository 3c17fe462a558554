/*
 * Mounts one comment row against a fresh store and checks that its details line ends with the
 * writer's region while `ip_show` is '1' and holds the time alone when it is '2'.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import CommentItem from './CommentItem.vue'

it.each([
  ['1', '3小时前 · 浙江'],
  ['2', '3小时前'],
])('tells where a comment comes from unless the site hides regions: %s', (ip_show, details) => {
  const pinia = createPinia()
  setActivePinia(pinia)
  // The setting has to be in the store before the mount, which gets the same pinia as a plugin.
  useInit().setInitConfig({ ip_show })
  const comment = readComment({ id: 1, time: '3小时前', user: { uid: 2, ip_home: { region: '浙江' } } })
  const item = mount(CommentItem, {
    props: { comment, post: readPostDetail({ type: 1 }) },
    global: { plugins: [texts, pinia] },
  })
  expect(item.get('.details').text()).toBe(details)
})
