import { expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { scoreText } from './rankedUser'

it.each([
  [12_345, '12,345'],
  [9_999_999, '9,999,999'],
  [123_456_789, '123.5M'],
  ['04:38', '04:38'],
])('shows an English reader %s as %s', (score, shown) => {
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))
  expect(scoreText({ score })).toBe(shown)
})
