/*
 * Checks which pictures `posterOf` picks for each kind of post, how many it reports as left out,
 * and what text remains without markup and emoji. `content` supplies a mostly empty record with
 * nine pictures.
 */
import { expect, it } from 'vitest'
import type { ShareContent } from '@/community/api/posts'
import { pictures } from '@/community/api/records/kinds'
import { emojiPath } from '@/community/ui/richText/emoji'
import { posterOf } from './poster'

const nine = pictures([...'123456789'])
const content = (fields: Partial<ShareContent>): ShareContent => ({
  ...{ type: '1', is_weibo: false, title: '', content: '', cover: '', image: nine, video_cover: '' },
  ...{ user: { avatar_64: '', nickname: '' }, share_background: '', sum_code: '', background: '', logo: '' },
  ...{ name: '', summary: '', post_count: '', member_count: '', essence_count: '' },
  ...fields,
})

// A short post shows six of the nine pictures and reports 3 more, while a question shows three and
// reports none. An article prefers its cover to the first picture in its text, and a video without
// a cover gets the default.
it.each([
  [{ is_weibo: true }, '1 2 3 4 5 6', 3],
  [{ type: '12' }, '1 2 3', 0],
  [{ cover: 'cover' }, 'cover', 0],
  [{}, 'inText', 0],
  [{ type: '6' }, 'default', 0],
])('picks the pictures of %o', (fields, shown, more) => {
  const { pictures, moreImgLength } = posterOf(content(fields), ['inText', 'second'], 'default')
  expect([pictures.join(' '), moreImgLength]).toEqual([shown, more])
})

it('keeps the paragraphs of the text, and none of its markup', () => {
  const html = '<h2>链条</h2><p><b>A</b> &amp; B</p><p><img src="a.jpg"></p>'
  expect(posterOf(content({ content: html }), [], '').text).toBe('链条\nA & B')
})

it('draws neither an emoji as its cover nor the code of one', () => {
  // The emoji comes first, so taking the first picture unfiltered would fail here.
  const images = [`${emojiPath}Kiss.png`, 'a.jpg']
  expect(posterOf(content({ content: '<p>出发[Kiss]</p>' }), images, '')).toMatchObject({
    pictures: ['a.jpg'],
    text: '出发',
  })
})
