/*
 * Mounts the title of a questionnaire post built from raw back-end fields and compares its visible
 * text, so reading the record and rendering it are checked together.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readPostDetail } from '@/community/api/records/post'
import PostTitle from './PostTitle.vue'
import '@/community/core/texts'

it.each([
  ['published', { status: 1, problem_count: 4 }, '去哪儿 问卷进行中'],
  ['in review', { status: 0, problem_count: 4 }, '去哪儿'],
  ['known only from a list', {}, '去哪儿 问卷进行中'],
])('says that a questionnaire is open if it is %s', (_, facts, text) => {
  setActivePinia(createPinia())
  const question = { title: '去哪儿', end_time_show: '无限制', ...facts }
  const post = readPostDetail({ type: 11, qid: 40, title: '去哪儿', question })
  const title = mount(PostTitle, { props: { post }, global: { plugins: [texts] } })
  // Runs of whitespace collapse to one space, so line breaks in the template don't count.
  expect(title.text().replace(/\s+/g, ' ')).toBe(text)
})
