/*
 * Checks the functions that decide what a post shows in a list: its layout and texts, its picture
 * grid, its video cover and the names it mentions. The cases give fields as the back-end sends
 * them and pass them through readPost, so they also depend on how that fills in what is left out.
 * Each test gets a new store, because the default cover and the features are read from its config.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { readPost } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import '../../texts'
import { VIDEO_TITLE } from '../postKinds'
import { contentOf, headlineOf, mentionsOf, titleOf, videoCoverOf } from './content'
import { cellsOf, gridOf } from './pictureGrid'

/**
 * The address tells the position: pictures(2) gives /0.jpg and /1.jpg, so a case can show which
 * picture became the cover.
 */
const pictures = (count: number) => Array.from({ length: count }, (_, place) => ({ image: `/${place}.jpg` }))
const article = { type: 1, title: '标题', summary: '摘要' }

beforeEach(() => void setActivePinia(createPinia()))

// The fields are laid over `article`, so a case names only what differs. In the short post, the
// line breaks and the space between "一" and "二" shrink to one break, while the single break before
// "三" stays. An unpaid post keeps its summary only if content_pay is set. The question takes its
// cover from image_170_170, not from image.
it.each([
  ['an article', { image: pictures(1) }, { layout: 'column', cover: '/0.jpg', text: '摘要' }],
  [
    'a cover beside the title',
    { cover: '/c.jpg', cover_mode: 'left_and_right' },
    { layout: 'row', text: '' },
  ],
  [
    'a short post',
    { is_weibo: 1, cover: '/c.jpg', summary: '一\n \n\n二\n三' },
    { cover: '', text: '一\n二\n三' },
  ],
  ['a video', { type: 6, cover: '/c.jpg' }, { layout: 'free', cover: '', title: '' }],
  ['unpaid pictures', { need_pay: 1, pay_set: { picture_pay: 1 } }, { text: '' }],
  ['an unpaid text', { need_pay: 1, pay_set: { content_pay: 1 } }, { text: '摘要' }],
  [
    'a question',
    { type: 12, image: pictures(2), image_170_170: ['/s.jpg'] },
    { layout: 'row', cover: '/s.jpg' },
  ],
  [
    'a questionnaire',
    { type: 11, question: { title: '问', content: '<p>1&nbsp;&amp;&nbsp;2</p><p>卷</p>' } },
    { title: '问', text: '1 & 2\n卷' },
  ],
])('lays out %s', (_, fields, content) => {
  expect(contentOf(readPost({ ...article, ...fields }))).toMatchObject(content)
})

it('gives the title of every video in the language of its reader, and leaves all others', () => {
  setLanguage('en-US')
  // The language outlasts the test, and this sets it back even if the expectation fails.
  onTestFinished(() => setLanguage('zh-CN'))
  const titles = [6, 1].map((type) => titleOf(readPost({ type, title: VIDEO_TITLE })))
  expect(titles).toEqual(['Video', '视频'])
})

// The title "视频" is the one that videos share, so the summary is preferred to it, and it is used
// only when there is no summary either.
it.each([
  ['视频', '云海公路', '云海公路'],
  ['视频', '', '视频'],
  ['滇藏线', '七天', '滇藏线'],
  ['', '七天', '七天'],
])('names a post with the title "%s" and the text "%s" without knowing its type', (title, summary, name) => {
  expect(headlineOf(readPost({ title, summary }))).toBe(name)
})

// The spans in a full row add up to 6: five pictures of a short post make 3 + 3 and then 2 + 2 +
// 2, and ten are cut to nine, three rows of three. With image_show_type 4 the grid appears only
// together with index_top.
it.each([
  [{ is_weibo: 1, image: pictures(1) }, [6]],
  [{ is_weibo: 1, image: pictures(4) }, [3, 3, 3, 3]],
  [{ is_weibo: 1, image: pictures(5) }, [3, 3, 2, 2, 2]],
  [{ is_weibo: 1, image: pictures(10) }, Array(9).fill(2)],
  [{ image: pictures(1), image_show_type: 1 }, []],
  [{ image: pictures(5), image_show_type: 2 }, [3, 3]],
  [{ image: pictures(5) }, [2, 2, 2]],
  [{ image: pictures(5), image_show_type: 4 }, []],
  [{ image: pictures(5), image_show_type: 4, index_top: 1 }, [2, 2, 2]],
  [{ type: 12, image: pictures(3), image_show_type: 3 }, []],
])('fills the picture grid, case %#', (fields, spans) => {
  const post = readPost({ ...article, ...fields })
  const grid = gridOf(post)
  // An empty list stands for a post without a grid as well as for a grid without cells.
  expect(grid ? cellsOf(post.image, grid.postType, grid.showType).map(({ span }) => span) : []).toEqual(spans)
})

// An address counts as a plain picture only if it ends in the extension. With "?v=2" behind it the
// animated cover wins, provided that animation is allowed.
it.each([
  ['/a.jpg', true, '/a.jpg'],
  ['/a.jpg?v=2', true, '/moving.webp'],
  ['/a.jpg?v=2', false, '/a.jpg?v=2'],
  ['', false, '/default.jpg'],
])('covers the video with the cover "%s", animated: %s', (video_cover, mayAnimate, cover) => {
  useInit().setInitConfig({ video_default_cover: '/default.jpg' })
  expect(videoCoverOf(readPost({ video_cover, animated_cover: '/moving.webp' }), mayAnimate)).toBe(cover)
})

// With company_weixin the departments come first, then the colleagues, and the followed member is
// left out. The null and the member without a nickname have no name to show and are dropped.
it.each([
  [[], ['阿橘']],
  [['company_weixin'], ['售后部', '老周']],
])('names who is mentioned with the features %j', (open_list, names) => {
  useInit().setInitConfig({ open_list })
  const post = readPost({
    at_department: [{ dep_name: '售后部' }],
    at_user: [null, { uid: 2, nickname: '老周' }, { uid: 3 }],
    at_attention_user: [{ uid: 4, nickname: '阿橘' }],
  })
  expect(mentionsOf(post).map(({ dep_name, newName }) => dep_name || newName)).toEqual(names)
})
