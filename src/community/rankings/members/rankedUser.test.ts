/*
 * Checks how scores are written in English and in Chinese, with and without room, and restores the
 * language after each test that changes it.
 */
import { expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { scoreText } from './rankedUser'

// Seven digits are still written in full, nine are shortened, and a time passes unchanged.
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

it('writes the scores of a row like those on the podium, but never shortens them', () => {
  // A function, so that the second call reads the new language.
  const shown = () => [
    scoreText({ score: 12_345 }),
    scoreText({ score: 1234 }, true),
    scoreText({ score: 12_345 }, true),
  ]
  expect(shown()).toEqual(['1.2万', '1234', '12345'])
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))
  expect(shown()).toEqual(['12,345', '1,234', '12,345'])
})
