/*
 * Checks where the reader finds its media and how it measures an article.
 */
import { expect, it } from 'vitest'
import { ColumnKind } from '@/community/api/records/column'
import { measureArticle, mediaSource } from './model'

const { audio, video } = ColumnKind

it.each([
  ['cloud audio falls back on its path', audio, true, 'a.mp3', false, 'a.mp3'],
  ['cloud video does not', video, true, 'a.mp4', false, ''],
  ['an uploaded file lies on the back-end', video, false, 'a.mp4', false, 'https://bbs/a.mp4'],
  ['a withheld file has no address', audio, false, '', false, ''],
  ["a single item's path is used as it is", video, false, 'a.mp4', true, 'a.mp4'],
])('finds the media: %s', (_, type, is_cloud, info, isSingle, source) => {
  // `media_url` is empty in every case, so the result shows whether `info` takes its place, alone
  // or behind the base address.
  expect(mediaSource({ type, is_cloud, info, media_url: '' }, isSingle, 'https://bbs/')).toBe(source)
})

it('counts the text of an article, not its markup', () => {
  // The 400 characters and the one "&" make 401, as the space between the tags isn't counted. 401
  // / 400 is rounded up to 2 minutes.
  expect(measureArticle(`<p>${'弯'.repeat(400)}</p> <img src="a.png"><b>&amp;</b>`)).toEqual({
    count: 401,
    minutes: 2,
  })
})
