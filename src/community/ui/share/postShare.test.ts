/*
 * Runs posts of different kinds through the share card functions and compares title, description
 * and picture. Each test starts with a fresh store and the same site settings, which a test can
 * override through `setSite`. No site picture is set there, so the later fallbacks for pictures
 * show.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useAccount, useInit } from '@/community/store'
import { getImmersiveShareContent, getPostShareContent } from './postShare'

beforeEach(() => {
  setActivePinia(createPinia())
  setSite({})
})

/**
 * Needs the active Pinia, so `beforeEach` creates that first.
 */
const setSite = (settings: object) =>
  useInit().setInitConfig({
    website_name: '岚峰',
    share_content: '一起上路',
    share_suffix: '0',
    video_default_cover: 'video.jpg',
    ...settings,
  })

const question = { title: '几号油？', content: '<p>新车&nbsp;磨合</p>', image: '' }

// The kinds differ in their fallbacks: a question (12) without words gets the site's description,
// but an announcement keeps an empty one because it is official. Type 13 takes its words from
// `event` and is then treated as type 0.
it.each([
  [{ type: 1, title: '路书', content: '<p>山&nbsp;路</p>\n' }, ['路书', '山路', 'board.jpg']],
  [{ type: 1, title: '公告', is_announce: true }, ['公告', '', 'board.jpg']],
  [{ type: 12, title: '问' }, ['问', '一起上路', 'board.jpg']],
  [{ type: 4, title: '新闻', cover: '', summary: '要点' }, ['新闻', '要点', 'board.jpg']],
  [{ type: 6, title: '', is_weibo: true, content: 'a<br />b' }, ['ab', 'ab', 'board.jpg']],
  [
    { type: 1, title: '', is_weibo: true, content: '[Kiss]A &amp; B[山]' },
    ['A & B[山]', 'A & B[山]', 'board.jpg'],
  ],
  [{ type: 11, title: '卷', question }, ['几号油？', '新车磨合', 'video.jpg']],
  [{ type: 0, title: '活动', content: '<b>出发</b>', cover: 'c.jpg' }, ['活动', '出发', 'c.jpg']],
  [
    { type: 13, title: '', cover: 'c.jpg', event: { title: '日出', summary: '出发' } },
    ['日出', '出发', 'c.jpg'],
  ],
])('shares %o', (post, [title, desc, imgUrl]) => {
  expect(getPostShareContent(post, [], 'board.jpg')).toEqual({ title, desc, imgUrl })
})

// The style alone exceeds the limit of 80, so cutting before the tags go would lose the words. The
// motorcycle starts at the 80th UTF-16 unit and needs more than one, so it is dropped whole.
it('cuts what it shares after the tags are gone, and no emoji in two', () => {
  setSite({ share_suffix: '1' })
  const content = `<p style="${'x'.repeat(90)}">${'山'.repeat(79)}🏍️</p>`
  const { title, desc } = getPostShareContent({ type: 1, title: '', is_weibo: true, content })
  expect(title).toBe(`${'山'.repeat(18)}...丨岚峰`)
  expect(desc).toBe('山'.repeat(79))
})

// Without its emoji code the title is empty, and `shareTitle` then leaves out the separator too.
it('shares a post without words under the name of the site', () => {
  setSite({ share_suffix: '1' })
  expect(getPostShareContent({ type: 1, title: '', is_weibo: true, content: '[Kiss]' }).title).toBe('岚峰')
})

it('shares a video with its place in the feed', () => {
  useAccount().shareCode = 'R7'
  const video = { id: '9', title: '弯道', summary: '<b>慢</b>进快出', video_cover_pu: 'v.jpg', videopage: 2 }
  expect(getImmersiveShareContent(video, 3, 4)).toEqual({
    title: '弯道',
    desc: '慢进快出',
    imgUrl: 'v.jpg',
    shareLink:
      'packageC/immersive-browse/immersive-browse?id=9&channelId=3&immersiverIndex=4&immersiverPage=2&isShare=1&code=R7',
  })
})
