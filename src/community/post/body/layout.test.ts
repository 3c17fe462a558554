/*
 * Feeds raw back-end records through the readers and checks the layout decisions made from them:
 * where pictures go, how high a carousel or video is, whether text shows and how a sign-up stands.
 */
import { expect, it } from 'vitest'
import { readEvent } from '@/community/api/records/event'
import { readPostDetail } from '@/community/api/records/post'
import { emptyConfig } from '@/community/store/initConfig'
import {
  carouselHeightPx,
  enrolState,
  isShowContent,
  pictureLayout,
  videoHeightPx,
  withPictureSizes,
} from './layout'

it.each([
  [true, { type: 1, is_weibo: 1 }, 'grid'],
  [true, { type: 1, create_new_time: 99 }, 'grid'],
  [true, { type: 1, create_new_time: 99, from: 'HouTai' }, undefined],
  [true, { type: 1, create_new_time: 101 }, undefined],
  [false, { type: 1, is_weibo: 1 }, 'carousel'],
  [false, { type: 1, is_weibo: 1, from: 'PC' }, undefined],
  [false, { type: 12 }, 'grid'],
])('lays out pictures, with grids %s, of %o as %s', (cover_show, fields, layout) => {
  // The limit is text, as the settings hold it, and is compared as a number: a post of 99 comes
  // from before it, one of 101 from after it.
  const config = { ...emptyConfig(), editor_end_time: '100' }
  config.community.cover_show = cover_show
  expect(pictureLayout(readPostDetail({ image: ['a.jpg'], ...fields }), config)).toBe(layout)
})

it.each([
  ['shows the text', 'attachments', { file_pay: 1 }, true],
  ['hides the text', 'text', { content_pay: 1 }, false],
  ['shows the free share', 'text', { content_pay: 1, content_rate: 30 }, true],
])('%s of an article whose %s is paid', (_, __, pay_set, isShown) => {
  expect(isShowContent(readPostDetail({ type: 1, need_pay: 1, pay_set }))).toBe(isShown)
})

// The ratios are 1.6, 1, 0.6 and 0. The outer two bounds give fixed heights, a square gives 705 /
// 2, and a width of zero falls back to a ratio of 1.
it.each([
  [1600, 235],
  [1000, 352.5],
  [600, 470],
  [0, 352.5],
])('gives a picture of %i x 1000 a carousel of %f px', (width, height) => {
  expect(carouselHeightPx({ width, height: 1000 })).toBe(height)
})

it('shrinks only an upright video as the page scrolls', () => {
  const heights = (video_url_width: number) =>
    [0, 100, 400].map((top) =>
      Math.round(videoHeightPx(readPostDetail({ video_url_width, video_url_height: 1080 }), 375, top)),
    )
  // Upright at 375 px: 16 × 275 / 9 is about 489, less the scrolled 100 is 389, and less 400 would
  // be 89, so the minimum of 200 holds.
  expect([heights(1920), heights(608)]).toEqual([
    [200, 200, 200],
    [489, 389, 200],
  ])
})

// The first three rows each meet a later condition too, so they fix the order of the checks.
it.each([
  [{ is_start_enroll: 0, is_end_enroll: 1 }, 'soon'],
  [{ is_end_enroll: 1, is_enroll: 1 }, 'closed'],
  [{ is_enroll: 1, is_power: 0 }, 'done'],
  [{ is_enroll: 0, is_power: 0 }, 'barred'],
  [{ is_enroll: 0, is_power: 1 }, 'open'],
])('the sign-up of %o is %s', (activity, state) => {
  expect(enrolState(readEvent(activity))).toBe(state)
})

it('keeps the place of a picture in the text if its size is known', () => {
  const pictures = readPostDetail({ image: [{ image: '/a.jpg', width: 720, height: '960' }, '/b.jpg'] }).image
  const html = '<p><img src="/a.jpg"><img src="/b.jpg"></p>'
  const sized = '<p><img src="/a.jpg" width="720" height="960"><img src="/b.jpg"></p>'
  expect(withPictureSizes(html, pictures)).toBe(sized)
})
