/*
 * Checks that a video's own cover wins over the one from the site's settings.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { readPost } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { cardPictureOf } from './waterfall'

it.each([
  ['its own cover', { video_cover: '/own.jpg' }, '/own.jpg'],
  ["the site's cover when it has none", {}, '/default.jpg'],
])('shows a video with %s', (_, fields, src) => {
  // A fresh store must be active before `useInit` is called, and keeps the cases apart.
  setActivePinia(createPinia())
  useInit().setInitConfig({ video_default_cover: '/default.jpg' })
  expect(cardPictureOf(readPost({ type: 6, ...fields }))?.src).toBe(src)
})
