/*
 * Checks the URL that cutImage returns for one call in each table row, on a new store whose
 * magnification is 2. Which cloud switch is set decides the query that a storage URL gets.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useInit } from '@/community/store'
import { cutImage } from './cutImage'

beforeEach(() => setActivePinia(createPinia()))

const cloud = 'https://club.oss-cn-hangzhou.aliyuncs.com/a.jpg'
// The side 150.5 is floored to 150 before it is doubled, hence h_300; rounding after the product
// would give 301. With neither switch on, a storage URL only loses its query.
it.each([
  [`${cloud}?v=1`, 1, 100, 0, { ali_video_is_open: 1 }, `${cloud}?x-oss-process=image/resize,m_fill,w_200`],
  [cloud, 2, 0, 150.5, { ali_video_is_open: 1 }, `${cloud}?x-oss-process=image/resize,m_lfit,h_300`],
  [cloud, 1, 100, 0, { tencent_video_is_open: 1 }, `${cloud}?imageView2/1/w/200/h/`],
  [cloud, 2, 100, 50, { tencent_video_is_open: 1 }, `${cloud}?imageMogr2/thumbnail/200x100`],
  [`${cloud}?v=1`, 1, 100, 0, {}, cloud],
  ['/upload/a.jpg', 1, 100, 0, { ali_video_is_open: 1 }, '/upload/a.jpg_200x0m1'],
  ['blob:https://club.cn/7', 1, 100, 0, {}, 'blob:https://club.cn/7'],
] as const)('asks for %s in mode %d and %d x %d', (url, mode, width, height, clouds, cut) => {
  useInit().setInitConfig({ picture_magnification: '2', ...clouds })
  expect(cutImage(url, mode, width, height)).toBe(cut)
})
