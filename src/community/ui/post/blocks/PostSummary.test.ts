/*
 * Mounts PostSummary with a text for posts without a summary, and checks which kinds of post show
 * it.
 */
import { mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readPost } from '@/community/api/records/post'
import '../../texts'
import PostSummary from './PostSummary.vue'

// An empty text from contentOf isn't proof of a missing summary: it is also empty for a cover
// beside the title and for an activity, even if the post has one. The last two cases cover these.
it.each([
  ['for a post without one', { type: 1, title: '夜骑' }, true],
  ['not for a post with one', { type: 1, title: '夜骑', summary: '七点出发' }, false],
  [
    'not beside a picture, where no post has one',
    { type: 1, title: '夜骑', cover: '/road.jpg', cover_mode: 'left_and_right' },
    false,
  ],
  ['not for an activity, which has a place and a time', { type: 13, event: { title: '夜骑' } }, false],
])('stands in for a summary %s', (_, fields, isSaid) => {
  const row = mount(PostSummary, {
    props: { post: readPost(fields), noSummary: '无简介' },
    global: { plugins: [texts, createPinia()] },
  })
  expect(row.text().includes('无简介')).toBe(isSaid)
})
