/*
 * Mounts the post body for a questionnaire and checks the HTML that reaches the rich text view:
 * the question's description when there is one, otherwise the plain text passed in beside the
 * post.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readPostDetail } from '@/community/api/records/post'
import RichTextView from '../richText/RichTextView.vue'
import Content from './Content.vue'

it.each([
  ['its description with line breaks and emoji', '出发\n集合[Kiss]', /^出发<br\/>集合<img/],
  ['its text without a description', '', /^正文$/],
])('a questionnaire shows %s', (_, description, html) => {
  const postDetail = readPostDetail({ qid: 3, type: 11, question: { content: description } })
  const body = mount(Content, { props: { postDetail, contentText: '正文' } }).getComponent(RichTextView)
  expect(body.props('content')).toMatch(html)
})
